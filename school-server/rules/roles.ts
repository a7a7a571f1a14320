import type {Call} from '../Call'
import {by, page} from '../lists'
import {notifyAnew} from '../notify'
import type {Rules} from '../Rules'
import {conflict, filled, filledIfGiven, invalid} from '../refusals'
import type {School} from '../School'
import {roleNames} from '../sample/roles'
import type {SchoolRole, User} from '../schema.generated'

export const rules: Rules = {
  queries: {
    roleList(call, {input}) {
      call.requirePermission('ROLE_MANAGE', 'USER_ROLE_ASSIGN', 'USER_INVITE')
      return page(call.school.SchoolRole.where(input.filter), input, by('created_at'))
    },

    userRoleList(call, {input}) {
      const {userId} = input.filter
      if (userId !== call.user.id) call.requirePermission('ROLE_MANAGE', 'USER_ROLE_ASSIGN', 'USER_INVITE')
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
      return SchoolRole.change(role, {...input, name})
    },

    roleDelete(call, {id}) {
      call.requirePermission('ROLE_MANAGE')
      const {SchoolRole, UserRole} = call.school
      const role = ownRole(SchoolRole.get(id))
      UserRole.removeWhere({role_id: id})
      return SchoolRole.remove(role)
    },

    userRoleAssign(call, {input}) {
      // Whoever decides what a role allows may also say who has it.
      call.requirePermission('USER_ROLE_ASSIGN', 'ROLE_MANAGE')
      const {school} = call
      const {user_id, role_id, grade_id, section_id} = input
      const user = school.User.get(user_id)
      const role = school.SchoolRole.get(role_id)
      if (grade_id) school.Grade.get(grade_id)
      if (section_id) school.Section.get(section_id)
      const place = {grade_id: grade_id ?? null, section_id: section_id ?? null}
      const held = school.UserRole.where({user_id, role_id})
      if (held.some(one => one.grade_id === place.grade_id && one.section_id === place.section_id))
        throw conflict(heldAlready)
      if (!role.is_system) takeUsualRole(school, user)
      const added = school.UserRole.add({...input, ...place, inherit: input.inherit ?? true})
      tellOf(call, user, 'account.role_assigned')
      return added
    },

    userRoleRemove(call, {id}) {
      call.requirePermission('USER_ROLE_ASSIGN')
      const {User, UserRole} = call.school
      const held = UserRole.get(id)
      const user = User.get(held.user_id)
      if (user.is_school_owner) throw conflict(ownerKeeps)
      const removed = UserRole.remove(held)
      tellOf(call, user, 'account.role_removed')
      return removed
    },
  },
}

/** Whoever has the program open sees at once what they may do now. Several grades may be given one after another. */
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

/** A role that the school has made for somebody says all that this person may do. Its owner may do everything. */
function takeUsualRole(school: School, {id, role, is_school_owner}: User) {
  if (is_school_owner) return
  for (const held of school.UserRole.where({user_id: id})) {
    if (held.role?.is_system && held.role.name === roleNames[role]) school.UserRole.remove(held)
  }
}

function ownRole<Role extends SchoolRole>(role: Role): Role {
  if (role.is_system) throw conflict(systemRoleStays)
  return role
}

function checkName({SchoolRole}: School, name: string, own?: SchoolRole) {
  if (SchoolRole.where({name}).some(role => role !== own)) throw invalid('name', nameTaken)
}

const nameTaken = {ar: 'يوجد دور بهذا الاسم', en: 'There is a role with this name already'}
const heldAlready = {ar: 'لهذا المستخدم هذا الدور من قبل', en: 'This user has this role already'}
const ownerKeeps = {ar: 'يحتفظ مالك المدرسة بأدواره', en: 'The school’s owner keeps all roles'}
const systemRoleStays = {ar: 'لا يمكن تغيير أدوار النظام', en: 'Roles of the system cannot be changed'}
