import {page} from '../lists'
import type {Rules} from '../Rules'

export const rules: Rules = {
  queries: {
    roleList(call, {input}) {
      call.requirePermission('ROLE_MANAGE', 'USER_ROLE_ASSIGN')
      return page(call.school.SchoolRole.where(input.filter), input)
    },

    userRoleList(call, {input}) {
      const {userId} = input.filter
      if (userId !== call.user.id) call.requirePermission('ROLE_MANAGE', 'USER_ROLE_ASSIGN')
      return page(call.school.UserRole.where({user_id: userId}), input)
    },
  },
}
