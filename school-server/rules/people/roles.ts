import type {Call} from '../../service/Call'
import {by, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, filled, filledIfGiven, forbidden, invalid} from '../../service/refusals'
import type {School} from '../../service/School'
import type {PermissionAction, SchoolRole, User, UserRole} from '../../service/schema.generated'
import {notifyAnew} from '../messages/notify'
import {handOnTickets} from '../messages/ticketMembers'
import {ofStaffPages, roleNames, scopeRole, systemRoles} from './systemRoles'

export const rules: Rules = {
  queries: {
    roleList(call, {input}) {
      call.requirePermission(...ofStaffPages)
      return page(call.school.SchoolRole.where(input.filter), input, by('created_at'))
    },

    userRoleList(call, {input}) {
      const {userId} = input.filter
      if (userId !== call.user.id) call.requirePermission(...ofStaffPages)
      return page(call.school.UserRole.where({user_id: userId}), input)
    },
  },

  mutations: {
    roleCreate(call, {input}) {
      call.requirePermission('ROLE_MANAGE')
      const name = filled('name', input.name)
      checkName(call.school, name)
      const is_school_wide = input.is_school_wide ?? false
      return call.school.SchoolRole.add({...input, name, is_school_wide, is_system: false})
    },

    roleUpdate(call, {input}) {
      call.requirePermission('ROLE_MANAGE')
      const {SchoolRole} = call.school
      const role = ownRole(SchoolRole.get(input.id))
      const name = filledIfGiven('name', input.name)
      if (name) checkName(call.school, name, role)
      const isOwn = call.school.UserRole.count({user_id: call.user.id, role_id: role.id}) > 0
      if (isOwn) requireAll(call, input.permissions ?? [])
      return SchoolRole.change(role, {...input, name})
    },

    roleDelete(call, {id}) {
      call.requirePermission('ROLE_MANAGE')
      const {SchoolRole, User, UserRole} = call.school
      const role = ownRole(SchoolRole.get(id))
      const lost = UserRole.where({role_id: id})
      keepFromGaining(call, lost)
      const holders = User.these(lost.map(({user_id}) => user_id))
      UserRole.removeWhere({role_id: id})
      for (const user of holders) giveUsualRole(call.school, user)
      return SchoolRole.remove(role)
    },

    userRoleAssign(call, {input}) {
      // Staff who may change roles may also assign them.
      call.requirePermission('USER_ROLE_ASSIGN', 'ROLE_MANAGE')
      const {school} = call
      const {user_id, role_id, grade_id, section_id} = input
      const user = school.User.get(user_id)
      const role = school.SchoolRole.get(role_id)
      if (user === call.user || role.name === roleNames.GENERAL_SUPERVISOR) requireAll(call, role.permissions)
      keepOwnLimits(call, user, role)
      if (grade_id) school.Grade.get(grade_id)
      if (section_id) school.Section.get(section_id)
      const place = {grade_id: grade_id ?? null, section_id: section_id ?? null}
      const held = school.UserRole.where({user_id, role_id})
      if (held.some(one => one.grade_id === place.grade_id && one.section_id === place.section_id))
        throw conflict(heldAlready)
      if (!role.is_system) takeUsualRole(school, user)
      const added = handOnTickets(school, () =>
        school.UserRole.add({...input, ...place, inherit: input.inherit ?? true}),
      )
      tellOf(call, user, 'account.role_assigned')
      return added
    },

    userRoleRemove(call, {id}) {
      call.requirePermission('USER_ROLE_ASSIGN', 'ROLE_MANAGE')
      const {User, UserRole} = call.school
      const held = UserRole.get(id)
      const user = User.get(held.user_id)
      if (user.is_school_owner) throw conflict(ownerKeeps)
      keepOwnLimits(call, user, held.role)
      keepFromGaining(call, [held])
      const removed = handOnTickets(call.school, () => UserRole.remove(held))
      giveUsualRole(call.school, user)
      tellOf(call, user, 'account.role_removed')
      return removed
    },
  },

  fromTheStart({SchoolRole}) {
    for (const [name, permissions] of Object.entries(systemRoles))
      SchoolRole.add({name, permissions, is_system: true, is_school_wide: name !== scopeRole})
  },
}

/** The notice lets the user's open program load the new permissions. Several grades in a row become one notice. */
function tellOf({school, user: sender}: Call, user: User, event: keyof typeof roleNews) {
  notifyAnew(school, [user], {title: roleNews[event], category: 'ACCOUNT', event, entity_id: user.id, sender})
}

const roleNews = {
  'account.role_assigned': {ar: 'لديك دور جديد في المدرسة', en: 'You have a new role at the school'},
  'account.role_removed': {
    ar: 'أُزيل أحد أدوارك في المدرسة',
    en: 'One of your roles at the school was removed',
  },
}

/** Nobody assigns themselves more permissions than they have, or makes others general supervisors without being one. */
function requireAll({permissions}: Call, given: readonly PermissionAction[]) {
  if (!given.every(permission => permissions.has(permission))) throw forbidden(moreThanOwn)
}

/** Nobody changes the grades and sections to which they are limited themselves. */
function keepOwnLimits(call: Call, user: User, role: SchoolRole | null) {
  if (user === call.user && role?.name === scopeRole) throw forbidden(moreThanOwn)
}

/**
 * A role of the school's own replaces a supervisor's usual role. Teachers and drivers keep theirs, which their work
 * needs, and the school's owner may do everything.
 */
function takeUsualRole(school: School, {id, role, is_school_owner}: User) {
  if (is_school_owner || role === 'TEACHER' || role === 'DRIVER') return
  for (const held of school.UserRole.where({user_id: id})) {
    if (held.role?.is_system && held.role.name === roleNames[role]) school.UserRole.remove(held)
  }
}

/** Users without a role get back the usual one of their work. A limit to a grade or section is no role. */
function giveUsualRole(school: School, user: User) {
  if (rolesOf(school, user).length > 0) return
  const usual = usualRole(school, user)
  if (usual) school.UserRole.add({user_id: user.id, role_id: usual.id, inherit: true})
}

/** Keeps callers from giving up their last role where the usual one, which comes back, allows more. */
function keepFromGaining(call: Call, lost: readonly UserRole[]) {
  const {school, user} = call
  if (rolesOf(school, user).every(held => lost.includes(held)))
    requireAll(call, usualRole(school, user)?.permissions ?? [])
}

const rolesOf = ({UserRole}: School, {id}: User) =>
  UserRole.where({user_id: id}).filter(({role}) => role?.name !== scopeRole)

const usualRole = ({SchoolRole}: School, {role}: User) =>
  SchoolRole.all.find(({name}) => name === roleNames[role])

function ownRole<Role extends SchoolRole>(role: Role): Role {
  if (role.is_system) throw conflict(systemRoleStays)
  return role
}

function checkName({SchoolRole}: School, name: string, own?: SchoolRole) {
  if (SchoolRole.where({name}).some(role => role !== own)) throw invalid('name', nameTaken)
}

const nameTaken = {ar: 'يوجد دور بهذا الاسم', en: 'There is a role with this name already'}
const heldAlready = {ar: 'لهذا المستخدم هذا الدور من قبل', en: 'This user has this role already'}
const moreThanOwn = {
  ar: 'لا يمكنك إعطاء صلاحيات ليست لديك.',
  en: 'You cannot give permissions that you do not have yourself.',
}
const ownerKeeps = {ar: 'يحتفظ مالك المدرسة بأدواره', en: 'The school’s owner keeps all roles'}
const systemRoleStays = {ar: 'لا يمكن تغيير أدوار النظام', en: 'Roles of the system cannot be changed'}
