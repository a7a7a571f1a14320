import {changeContactData} from '../contactData'
import {newestFirst, page} from '../lists'
import type {Rules} from '../Rules'
import {filledIfGiven} from '../refusals'
import {studentFor, studentScopeOf} from '../scope'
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
      const user = call.school.User.get(id)
      if (user.student_profile) studentFor(call, user.student_profile.id)
      return user
    },

    schoolUserList(call, {input}) {
      const {school} = call
      const {role, roles, search} = input.filter ?? {}
      const isSeen = studentScopeOf(call)
      const wanted = school.User.where({role}).filter(
        user =>
          (!roles || roles.includes(user.role)) &&
          matchesSearch(search, [user.first_name, user.last_name, user.auth?.phone, user.auth?.email]) &&
          (user.role !== 'STUDENT' || !user.student_profile || isSeen(user.student_profile)),
      )
      return page(wanted, input, newestFirst)
    },
  },

  mutations: {
    schoolUserUpdate(call, {input}) {
      call.requirePermission('USER_INVITE', 'STUDENT_UPDATE')
      const {User} = call.school
      const {user_id, phone, email, avatar_file_id, clear_avatar, ...fields} = input
      const user = User.get(user_id)
      if (user.student_profile) studentFor(call, user.student_profile.id)
      const first_name = filledIfGiven('first_name', fields.first_name)
      changeContactData(call, user, {phone, email})
      const photo = clear_avatar ? null : (avatar_file_id ?? undefined)
      return User.change(user, {...fields, first_name, avatar_file_id: photo})
    },
  },
}
