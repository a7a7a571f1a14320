import type {PermissionAction} from '#/api/types.generated'
import type {RoleCreateInput, RoleUpdateInput} from '#/school/roles/operations.generated'
import {RolesRepository} from '#/school/roles/RolesRepository'
import {
  isSameScope,
  type RoleInfo,
  scopeRoleName,
  type UserRoleInfo,
  type UserScope,
} from '#/school/roles/records'
import type {SchoolUserCreateInput, SchoolUserUpdateInput} from '#/school/users/operations.generated'
import {peopleWithPhone, staffRoles} from '#/school/users/peopleWithPhone'
import type {SchoolUserRecord} from '#/school/users/records'
import {type SchoolUsersFilter, UsersRepository} from '#/school/users/UsersRepository'
import {AlreadyStaffException, AppException} from '#/session/AppException'
import {addToShown} from '#/session/addToShown'
import {changeOrLook, isMissing, makeOrFind} from '#/session/changeOrLook'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface RolesState {
  readonly users: ListPage<SchoolUserRecord>
  /** The one whose page is open. */
  readonly selectedUser: SchoolUserRecord | undefined
  readonly roles: readonly RoleInfo[]
  /** The parts of the school that are one supervisor's. */
  readonly scopes: readonly UserRoleInfo[]
}

/** The people of the school, and what they may do, as one page shows and changes them. */
export class RolesBloc extends LoadingHolder<RolesState> {
  #scopeRoleId: string | undefined

  constructor(
    private readonly users = service(UsersRepository),
    private readonly repository = service(RolesRepository),
  ) {
    super({users: noPages, selectedUser: undefined, roles: [], scopes: []})
  }

  /** While only the search changes, those found before stay until the answer is there. */
  loadUsers({search, roles}: SchoolUsersFilter) {
    const filter = {roles, search: search?.trim() || undefined}
    return this.loadPages('users', (...page) => this.users.listSchoolUsers(filter, ...page), roles?.join())
  }

  loadUser(id: string) {
    return this.load('selectedUser', () => this.users.getSchoolUser(id), id)
  }

  /** Somebody whose phone is a staff member's works here already, also where the number is written otherwise. */
  createUser(user: SchoolUserCreateInput) {
    return this.change(async () => {
      const known = await this.#peopleLike(user)
      if (known.length > 0 && staffRoles.includes(user.role)) throw new AlreadyStaffException()
      const ids = new Set(known.map(({id}) => id))
      const find = async () => (await this.#peopleLike(user)).find(({id}) => !ids.has(id))
      return makeOrFind<{readonly id: string}>(() => this.users.createSchoolUser(user), find)
    }, 'users')
  }

  /** Those who have the same phone: of the staff, or of the parents. */
  #peopleLike({role, phone}: SchoolUserCreateInput): Promise<readonly SchoolUserRecord[]> {
    return peopleWithPhone(this.users, staffRoles.includes(role) ? staffRoles : [role], phone)
  }

  updateUser(user: SchoolUserUpdateInput) {
    return this.change(() => this.users.updateSchoolUser(user), 'users', 'selectedUser')
  }

  deleteUser(id: string) {
    const remove = async () => {
      if (!(await this.users.deleteSchoolUser(id))) throw new AppException(translate('Something went wrong'))
    }
    const isGone = () => isMissing(() => this.users.getSchoolUser(id))
    return this.change(() => changeOrLook(remove, isGone), 'users')
  }

  changeUserPassword(user_id: string, new_password: string) {
    return this.change(async () => {
      const isChanged = await this.users.changeUserPassword({user_id, new_password})
      if (!isChanged) throw new AppException(translate('password.refused'))
    })
  }

  loadRoles() {
    return this.load('roles', () => this.repository.listRoles())
  }

  createRole(role: RoleCreateInput) {
    const list = () => this.repository.listRoles()
    const add = () => this.repository.createRole(role)
    return this.change(
      () => addToShown(this.shown('roles'), list, add, ({name}) => name === role.name),
      'roles',
    )
  }

  /** `before` are the permissions that the user saw: what somebody else has given or taken since then stays so. */
  updateRole({permissions, ...role}: RoleUpdateInput, before: readonly PermissionAction[] = []) {
    return this.change(async () => {
      if (!permissions) return this.repository.updateRole(role)
      const roles = await this.repository.listRoles()
      const present = roles.find(({id}) => id === role.id)?.permissions ?? before
      const kept = present.filter(key => permissions.includes(key) || !before.includes(key))
      const added = permissions.filter(key => !before.includes(key) && !present.includes(key))
      return this.repository.updateRole({...role, permissions: [...kept, ...added]})
    }, 'roles')
  }

  deleteRole(id: string) {
    return this.remove(() => this.repository.deleteRole(id), 'roles')
  }

  /** For the whole school. */
  assignRole(user_id: string, role_id: string) {
    return this.change(() => this.repository.assignUserRole({user_id, role_id}))
  }

  loadUserScopes(userId: string) {
    const load = async () => {
      const [scopeRoleId, held] = await Promise.all([
        this.#supervisorScopeRoleId(),
        this.repository.listUserRoles(userId),
      ])
      return held.filter(({role_id, role}) => role_id === scopeRoleId || role?.name === scopeRoleName)
    }
    return this.load('scopes', load, userId)
  }

  /** Makes a supervisor responsible for parts of the school. One that is refused does not hold up the others. */
  assignUserRole(user_id: string, scopes: readonly UserScope[]) {
    return this.change(async () => {
      const role_id = await this.#supervisorScopeRoleId()
      const failures: unknown[] = []
      for (const {grade_id, section_id} of scopes) {
        const scope = {user_id, role_id, grade_id: grade_id ?? undefined, section_id: section_id ?? undefined}
        const isHeld = async () =>
          (await this.repository.listUserRoles(user_id)).some(
            held => held.role_id === role_id && isSameScope(held, scope),
          )
        const assign = () => this.repository.assignUserRole(scope)
        await changeOrLook(assign, isHeld).catch(error => failures.push(error))
      }
      if (failures.length > 0) throw failures[0]
    }, 'scopes')
  }

  removeUserScope(userRoleId: string) {
    return this.remove(() => this.repository.removeUserRole(userRoleId), 'scopes')
  }

  async #supervisorScopeRoleId(): Promise<string> {
    if (!this.#scopeRoleId) {
      const roles = await this.repository.listRoles(scopeRoleName)
      this.#scopeRoleId = (roles.find(({is_system}) => is_system) ?? roles[0])?.id
    }
    if (!this.#scopeRoleId) throw new AppException(translate('roles.scope.roleMissing'))
    return this.#scopeRoleId
  }
}
