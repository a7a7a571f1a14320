import {accountOf, scramble} from '../../service/Accounts'
import type {Call} from '../../service/Call'
import {newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {filled, filledIfGiven, forbidden, invalid, notFound} from '../../service/refusals'
import type {School} from '../../service/School'
import type {Role, User} from '../../service/schema.generated'
import {matchesSearch} from '../../service/text'
import {addColleague} from './addColleague'
import {addUser} from './addUser'
import {accountFor, changeContactData} from './contactData'
import {seenStudentsOf, studentFor} from './scope'
import {roleNames} from './systemRoles'

export const rules: Rules = {
  computed: {
    User: {
      student_profile: ({id, role}, {StudentProfile}) =>
        role === 'STUDENT' ? (StudentProfile.where({user_id: id})[0] ?? null) : null,
    },
  },

  queries: {
    schoolUserGet(call, {id}) {
      if (id !== call.user.id) requireRightToKnow(call)
      const user = call.school.User.get(id)
      if (!knows(call)(user)) throw notFound()
      return user
    },

    schoolUserList(call, {input}) {
      requireRightToKnow(call)
      const {school} = call
      const {role, roles, search} = input.filter ?? {}
      const wanted = school.User.where({role}).filter(
        user =>
          (!roles || roles.includes(user.role)) &&
          matchesSearch(search, [user.first_name, user.last_name, user.auth?.phone, user.auth?.email]),
      )
      return page(wanted.filter(knows(call)), input, newestFirst)
    },
  },

  mutations: {
    schoolUserCreate(call, {input}) {
      call.requirePermission('USER_INVITE')
      const {role, first_name, last_name, avatar_file_id, phone, email, password} = input
      if (!invitable.includes(role)) throw invalid('role', notInvitable)
      if (role === 'GENERAL_SUPERVISOR' && !call.user.is_school_owner) throw forbidden()
      const name = {first_name: filled('first_name', first_name), last_name: last_name?.trim() ?? ''}
      const person = {role, ...name, avatar_file_id: avatar_file_id ?? null}
      const contact = {phone: filled('phone', phone), email, password}
      if (role === 'PARENT') return addUser(call.school, person, accountFor(call, role, contact)())
      return addColleague(call, person, contact)
    },

    schoolUserPasswordChange(call, {input}) {
      const user = call.school.User.get(input.user_id)
      requireRightToChangeAccount(call, user)
      const password = input.new_password.trim()
      if (password.length < 8) throw invalid('new_password', shortPassword)
      const account = accountOf(user)
      if (!account) return false
      account.password = scramble(password)
      if (account !== call.account) call.service.logOutAll(account)
      return true
    },

    schoolUserUpdate(call, {input}) {
      const {User} = call.school
      const {user_id, phone, email, avatar_file_id, clear_avatar, ...fields} = input
      const user = User.get(user_id)
      if (phone === undefined && email === undefined) requireRightToChange(call, user)
      else requireRightToChangeAccount(call, user)
      const first_name = filledIfGiven('first_name', fields.first_name)
      changeContactData(call, user, {phone, email})
      const photo = clear_avatar ? null : (avatar_file_id ?? undefined)
      return User.change(user, {...fields, first_name, avatar_file_id: photo})
    },
  },
}

/** Hides students whom the caller may not see, and from teachers and drivers the parents of these as well. */
function knows(call: Call): (user: User) => boolean {
  const students = seenStudentsOf(call)
  return other => {
    if (other.role === 'PARENT')
      return call.user.role.endsWith('SUPERVISOR') || childrenOf(call, other).some(id => students.has(id))
    return !other.student_profile || students.has(other.id)
  }
}

const childrenOf = ({school}: Call, {id: parent_user_id}: User) =>
  school.ParentStudent.where({parent_user_id}).map(({student_user_id}) => student_user_id)

/** Staff may look people up when they add them, write to them or give them something to do. */
function requireRightToKnow(call: Call) {
  call.requirePermission('STUDENT_VIEW', 'USER_INVITE', 'USER_APPROVE', 'USER_REMOVE', ...givers)
}

const givers = [
  'USER_ROLE_ASSIGN',
  'ROLE_MANAGE',
  'TEACHING_ASSIGNMENT_MANAGE',
  'SCHEDULE_MANAGE',
  'BUS_MANAGE',
  'MESSAGE_SEND',
] as const

const invitable: readonly Role[] = ['GENERAL_SUPERVISOR', 'SUPERVISOR', 'TEACHER', 'DRIVER', 'PARENT']

/** An account's phone and password open all of its users, so the caller must have the right to change each of them. */
function requireRightToChangeAccount(call: Call, user: User) {
  requireRightToChange(call, user)
  const account = accountOf(user)
  if (!account || account === call.account) return
  for (const one of call.service.usersOf(account)) {
    const isHere = one.school_id === user.school_id
    // Where the account's user only works or has a child at the other school, either school may help.
    if (!isHere && isHead(call.service.schoolOf(one), one)) throw forbidden(runsOtherSchool)
    if (isHere && one !== user && !call.permissions.has('ROLE_MANAGE')) throw forbidden(worksHereToo)
    if (isHere) requireRightToChange(call, one)
  }
}

/**
 * Students and parents are changed by supervisors who look after them, staff by those who manage roles, a general
 * supervisor by another, and the owner by nobody else.
 */
function requireRightToChange(call: Call, user: User) {
  if (accountOf(user) === call.account) return
  const {school} = call
  if (user.is_school_owner || (isHead(school, user) && !isHead(school, call.user))) throw forbidden()
  if (user.role === 'STUDENT' || user.role === 'PARENT') {
    call.requirePermission('STUDENT_UPDATE', 'ROLE_MANAGE')
    if (user.student_profile) studentFor(call, user.student_profile.id)
    const [children, seen] = [childrenOf(call, user), seenStudentsOf(call)]
    if (children.length > 0 && !children.some(id => seen.has(id))) throw forbidden(othersParent)
  } else call.requirePermission('ROLE_MANAGE')
}

/** Whether a user has all permissions, by position or by an assigned role. */
const isHead = ({UserRole}: School, {id, role, is_school_owner}: User) =>
  is_school_owner ||
  role === 'GENERAL_SUPERVISOR' ||
  UserRole.where({user_id: id}).some(held => held.role?.name === roleNames.GENERAL_SUPERVISOR)

const notInvitable = {ar: 'لا يمكن إضافة هذا النوع هنا', en: 'Nobody of this kind can be added here'}
const runsOtherSchool = {
  ar: 'صاحب هذا الحساب يدير مدرسة أخرى. هو وحده يغيّر رقمه وكلمة مروره.',
  en: 'This account also runs another school. Only its owner can change how they sign in.',
}
const worksHereToo = {
  ar: 'هذا الحساب لشخص من الكادر أيضاً. تغيّر إدارة المدرسة رقمه وكلمة مروره.',
  en: 'This account is also that of a staff member. The school’s office can change how they sign in.',
}
const othersParent = {
  ar: 'ليس لولي الأمر هذا طالب من مسؤوليتك. تغيّر إدارة المدرسة بياناته.',
  en: 'None of this parent’s children is in a grade of yours. The school’s office can make the change.',
}
const shortPassword = {
  ar: 'يجب ألا تقل كلمة المرور عن 8 أحرف أو أرقام',
  en: 'A password has at least 8 characters',
}
