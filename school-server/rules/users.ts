import {newestFirst, page} from '../lists'
import type {Rules} from '../Rules'
import {matchesSearch} from '../text'

export const rules: Rules = {
  computed: {
    User: {
      student_profile: ({id, role}, {StudentProfile}) =>
        role === 'STUDENT' ? (StudentProfile.where({user_id: id})[0] ?? null) : null,
    },
  },

  queries: {
    schoolUserGet: ({school}, {id}) => school.User.get(id),

    schoolUserList({school}, {input}) {
      const {role, roles, search} = input.filter ?? {}
      const wanted = school.User.where({role}).filter(
        user =>
          (!roles || roles.includes(user.role)) &&
          matchesSearch(search, [user.first_name, user.last_name, user.auth?.phone, user.auth?.email]),
      )
      return page(wanted, input, newestFirst)
    },
  },
}
