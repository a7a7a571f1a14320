import type {PermissionAction, Role} from '#/api/types.generated'
import type {RoleCreateInput, RoleUpdateInput} from '#/school/roles/operations.generated'
import {RolesRepository} from '#/school/roles/RolesRepository'
import {
  isSameScope,
  type RoleInfo,
  scopeRoleName,
  type UserRoleInfo,
  type UserScope,
  usualRoles,
} from '#/school/roles/records'
import type {SchoolUserCreateInput, SchoolUserUpdateInput} from '#/school/users/operations.generated'
import {isStaff, peopleWithPhone} from '#/school/users/peopleWithPhone'
import type {SchoolUserRecord} from '#/school/users/records'
import {type SchoolUsersFilter, UsersRepository} from '#/school/users/UsersRepository'
import {AlreadyStaffException, AppException} from '#/session/AppException'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface RolesState {
  readonly users: ListPage<SchoolUserRecord>
  /** The user whose page is open. */
  readonly selectedUser: SchoolUserRecord | undefined
  readonly roles: readonly RoleInfo[]
  /** The roles that the selected user has. */
  readonly held: readonly UserRoleInfo[]
  /** The grades and sections for which one supervisor is responsible. */
  readonly scopes: readonly UserRoleInfo[]
}

/** The people of the school and their permissions, as one page shows and changes them. */
export class RolesBloc extends LoadingHolder<RolesState> {
  #scopeRoleId: string | undefined

  constructor(
    private readonly users = service(UsersRepository),
    private readonly repository = service(RolesRepository),
  ) {
    super({users: noPages, selectedUser: undefined, roles: [], held: [], scopes: []})
  }

  /** While only the search changes, the people found before stay until the answer is there. */
  loadUsers({search, roles}: SchoolUsersFilter) {
    const filter = {roles, search: search?.trim() || undefined}
    return this.loadPages('users', (...page) => this.users.listSchoolUsers(filter, ...page), roles?.join())
  }

  loadUser(id: string) {
    return this.load('selectedUser', () => this.users.getSchoolUser(id), id)
  }

  /** The newest users with these roles. */
  async listNewest(roles: readonly Role[]) {
    return (await this.users.listSchoolUsers({roles}, 0, 100)).items
  }

  /**
   * Somebody with a staff member's phone works here already, also where the number is written otherwise. A parent who
   * comes to work here, or the other way round, keeps the account with its password: `knownAs` says who it is.
   */
  createUser(user: SchoolUserCreateInput) {
    return this.change(async () => {
      const known = await peopleWithPhone(this.users, user.phone)
      if (isStaff(user) && known.some(isStaff)) throw new AlreadyStaffException()
      return {...(await this.users.createSchoolUser(user)), knownAs: known[0]}
    }, 'users')
  }

  updateUser(user: SchoolUserUpdateInput) {
    return this.change(() => this.users.updateSchoolUser(user), 'users', 'selectedUser')
  }

  deleteUser(id: string) {
    const remove = async () => {
      if (!(await this.users.deleteSchoolUser(id))) throw new AppException(translate('Something went wrong'))
    }
    return this.remove(remove, 'users')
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
    return this.change(() => this.repository.createRole(role), 'roles')
  }

  /** `before` are the permissions that the user saw: those that somebody else has given or taken since then stay so. */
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

  /** Gives the role for the whole school. */
  assignRole(user_id: string, role_id: string) {
    return this.change(() => this.repository.assignUserRole({user_id, role_id}))
  }

  loadHeldRoles(userId: string) {
    const load = async () => {
      const held = await this.repository.listUserRoles(userId)
      return held.filter(({role}) => role?.name !== scopeRoleName)
    }
    return this.load('held', load, userId)
  }

  /** The role that a user with this work gets back after losing the last one. */
  async findUsualRole(work: Role) {
    return (await this.repository.listRoles(usualRoles[work])).find(({is_system}) => is_system)
  }

  takeRole(userRoleId: string) {
    return this.remove(() => this.repository.removeUserRole(userRoleId), 'held')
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

  /** Makes a supervisor responsible for parts of the school. A refused one does not hold up the others. */
  assignUserRole(user_id: string, scopes: readonly UserScope[]) {
    return this.change(async () => {
      const role_id = await this.#supervisorScopeRoleId()
      const failures: (readonly [scope: UserScope, error: unknown])[] = []
      for (const scope of scopes) {
        const place = {grade_id: scope.grade_id ?? undefined, section_id: scope.section_id ?? undefined}
        const assign = this.repository.assignUserRole({user_id, role_id, ...place})
        await assign.catch(error => failures.push([scope, error]))
      }
      if (failures.length === 0) return
      // A scope that the supervisor already has is no failure: an answer was lost, or an earlier try had come so far.
      const held = (await this.repository.listUserRoles(user_id).catch(() => [])).filter(
        one => one.role_id === role_id,
      )
      const missing = failures.find(([scope]) => !held.some(one => isSameScope(one, scope)))
      if (missing) throw missing[1]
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
