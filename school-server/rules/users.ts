import {accountOf, scramble} from '../Accounts'
import type {Call} from '../Call'
import {accountFrom, changeContactData} from '../contactData'
import {newestFirst, page} from '../lists'
import type {Rules} from '../Rules'
import {filled, filledIfGiven, forbidden, invalid, notFound} from '../refusals'
import {addUser} from '../sample/people'
import type {Role, User} from '../schema.generated'
import {seenStudentsOf, studentFor, tiesOf} from '../scope'
import {matchesSearch} from '../text'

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
      // A parent who comes to work here signs in as before.
      const known = role === 'PARENT' ? undefined : parentsAccount(call, filled('phone', phone))
      const addAccount = known
        ? () => known
        : accountFrom(call, {phone: filled('phone', phone), email, password})
      const added = addUser(
        call.school,
        {role, ...name, avatar_file_id: avatar_file_id ?? null},
        addAccount(),
      )
      // Whoever is at work in another school stays there until they change over.
      if (known?.activeUser?.role === 'PARENT') known.activeUser = added
      // Whoever is in charge of a part of the school lets others in there alone.
      for (const {role_id, grade_id, section_id} of role === 'SUPERVISOR' ? tiesOf(call) : [])
        call.school.UserRole.add({user_id: added.id, role_id, grade_id, section_id, inherit: true})
      return added
    },

    schoolUserPasswordChange(call, {input}) {
      const user = call.school.User.get(input.user_id)
      requireRightToChange(call, user)
      const password = input.new_password.trim()
      if (password.length < 8) throw invalid('new_password', shortPassword)
      const account = accountOf(user)
      if (!account) return false
      account.password = scramble(password)
      return true
    },

    schoolUserUpdate(call, {input}) {
      const {User} = call.school
      const {user_id, phone, email, avatar_file_id, clear_avatar, ...fields} = input
      const user = User.get(user_id)
      // A name is one user's; phone and email are everybody's who has the account.
      if (phone !== undefined || email !== undefined) requireRightToChange(call, user)
      else requireRightToChangeOne(call, user)
      const first_name = filledIfGiven('first_name', fields.first_name)
      changeContactData(call, user, {phone, email})
      const photo = clear_avatar ? null : (avatar_file_id ?? undefined)
      return User.change(user, {...fields, first_name, avatar_file_id: photo})
    },
  },
}

/** Of somebody who is a parent in this school, and nothing else. */
function parentsAccount({school, service}: Call, phone: string) {
  const account = service.accounts.withPhone(phone)
  const users = school.User.all.filter(({auth}) => auth && auth === account)
  return users.length > 0 && users.every(({role}) => role === 'PARENT') ? account : undefined
}

/** Tells whom the caller may look up: of the students their own; teachers and drivers also only the parents of these. */
function knows(call: Call): (user: User) => boolean {
  const {school, user} = call
  const students = seenStudentsOf(call)
  const isParentOfOwn = ({id: parent_user_id}: User) =>
    school.ParentStudent.where({parent_user_id}).some(({student_user_id}) => students.has(student_user_id))
  return other => {
    if (other.role === 'PARENT') return user.role.endsWith('SUPERVISOR') || isParentOfOwn(other)
    return !other.student_profile || students.has(other.id)
  }
}

/** People are found by whoever works with them: adds them, writes to them, or gives them something to do. */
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
  'NOTIFICATION_SEND',
] as const

const invitable: readonly Role[] = ['GENERAL_SUPERVISOR', 'SUPERVISOR', 'TEACHER', 'DRIVER', 'PARENT']

/**
 * Whoever looks after the students may change them and their parents. With another's phone or password one can sign
 * in as that person: those of the staff are for whoever gives them their rights, those of general supervisors for each
 * other, and the owner's for nobody else.
 */
function requireRightToChange(call: Call, user: User) {
  // Whoever works here and has a child here signs in once for both.
  const same = call.school.User.all.filter(({auth}) => auth && auth === user.auth)
  for (const one of new Set([user, ...same])) requireRightToChangeOne(call, one)
}

function requireRightToChangeOne(call: Call, user: User) {
  if (user === call.user) return
  const isHead = user.role === 'GENERAL_SUPERVISOR'
  if (user.is_school_owner || (isHead && call.user.role !== 'GENERAL_SUPERVISOR')) throw forbidden()
  if (user.role === 'STUDENT' || user.role === 'PARENT') {
    call.requirePermission('STUDENT_UPDATE', 'ROLE_MANAGE')
    if (user.student_profile) studentFor(call, user.student_profile.id)
  } else call.requirePermission('ROLE_MANAGE')
}

const notInvitable = {ar: 'لا يمكن إضافة هذا النوع هنا', en: 'Nobody of this kind can be added here'}
const shortPassword = {
  ar: 'يجب ألا تقل كلمة المرور عن 8 أحرف أو أرقام',
  en: 'A password has at least 8 characters',
}
