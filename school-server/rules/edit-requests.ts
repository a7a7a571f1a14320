/*
 * Splits the students asked about into those with at least one parent who has an account and the
 * rest, and answers with both lists and their counts.
 */
import type {Rules} from '../Rules'
import {studentOfUser} from '../scope'

export const rules: Rules = {
  mutations: {
    /** Parents without an account cannot be asked. */
    studentUpdateRequestNotify(call, {input}) {
      call.requirePermission('STUDENT_UPDATE')
      const asked = input.student_user_ids.map(id => studentOfUser(call, id).user_id)
      // Both lists below use this one test, so each asked student lands in exactly one of them.
      const canBeAsked = (student_user_id: string) =>
        call.school.ParentStudent.where({student_user_id}).some(({parent}) => parent.auth)
      const requested = asked.filter(canBeAsked)
      const skipped = asked.filter(id => !canBeAsked(id))
      return {
        requested_student_user_ids: requested,
        skipped_student_user_ids: skipped,
        requested_count: requested.length,
        skipped_count: skipped.length,
      }
    },
  },
}
