import {addBehavior, addHomePositives} from '../../sample/behavior'
import type {Call} from '../../service/Call'
import {newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {forbidden} from '../../service/refusals'
import type {SchoolNotificationType} from '../../service/schema.generated'
import {studentOfUser} from '../people/scope'
import {postsAbout} from './postsAbout'
import {seesPost} from './seesPost'

/** Notes of teachers and parents about a student. */
export const rules: Rules = {
  queries: {
    homePositiveList(call, {input}) {
      call.requirePermission('STUDENT_VIEW')
      if (call.user.role === 'DRIVER') throw forbidden()
      const {user_id: student_user_id} = studentOfUser(call, input.student_user_id)
      return page(call.school.HomePositive.where({student_user_id}), input, newestFirst)
    },

    studentBehaviorPosts(call, {input}) {
      const posts = seenPosts(call, input.student_user_id, 'BEHAVIOR')
      const {kind} = input
      return page(
        kind ? posts.filter(({behavior_kind}) => behavior_kind === kind) : posts,
        input,
        newestFirst,
      )
    },

    studentBehaviorSummary(call, {student_user_id}) {
      const posts = seenPosts(call, student_user_id, 'BEHAVIOR')
      const count = (kind: string) => posts.filter(({behavior_kind}) => behavior_kind === kind).length
      const [positive, negative] = [count('POSITIVE'), count('NEGATIVE')]
      return {positive, negative, neutral: posts.length - positive - negative, total: posts.length}
    },

    studentNotesSkillsPosts: (call, {input}) =>
      page(seenPosts(call, input.student_user_id, 'NOTES_SKILLS'), input, newestFirst),
  },

  sample({full}, random) {
    addBehavior(full, random)
    addHomePositives(full, random)
  },
}

function seenPosts(call: Call, student_user_id: string, type: SchoolNotificationType) {
  call.requirePermission('STUDENT_VIEW')
  return postsAbout(call.school, studentOfUser(call, student_user_id).user_id, type).filter(seesPost(call))
}
