import type {Call} from '../../service/Call'
import {newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {forbidden} from '../../service/refusals'

/** Parents who may no longer comment. */
export const rules: Rules = {
  queries: {
    commentBlockList(call, {input}) {
      headsOnly(call)
      return page(call.school.CommentBlock.all, input, newestFirst)
    },
  },

  mutations: {
    commentBlockSet(call, {input: {user_id, is_blocked, reason}}) {
      headsOnly(call)
      const {school, user} = call
      const {CommentBlock, User} = school
      const blocked = User.get(user_id)
      const present = CommentBlock.all.find(block => block.user === blocked)
      if (is_blocked && !present)
        CommentBlock.add({user: blocked, blocked_by: user, reason: reason?.trim() || null})
      if (!is_blocked && present) CommentBlock.remove(present)
      return true
    },
  },

  sample({full}) {
    const [head] = full.User.where({role: 'GENERAL_SUPERVISOR'})
    const parents = full.User.where({role: 'PARENT'}).slice(-2)
    const reasons = ['تعليقات مسيئة لمعلّم', null]
    parents.forEach((user, index) => {
      full.CommentBlock.add({user, blocked_by: head!, reason: reasons[index]!})
    })
  },
}

function headsOnly({user}: Call) {
  if (user.role !== 'GENERAL_SUPERVISOR') throw forbidden()
}
