import {newestFirst, page} from '../lists'
import type {Rules} from '../Rules'

export const rules: Rules = {
  computed: {
    Subject: {
      schedule_slots_count: ({id}, {ScheduleSlot}) => ScheduleSlot.count({subject_id: id}),
    },
  },

  queries: {
    subjectGet(call, {id}) {
      call.requirePermission('SUBJECT_VIEW')
      return call.school.Subject.get(id)
    },

    subjectList(call, {input}) {
      call.requirePermission('SUBJECT_VIEW')
      const {Subject, StudentProfile} = call.school
      const {term_id, student_user_id, ...filter} = input.filter ?? {}
      const student = student_user_id ? StudentProfile.where({user_id: student_user_id})[0] : undefined
      const subjects = Subject.where({...filter, ...(student && {grade_id: student.grade_id})})
      return page(
        term_id ? subjects.filter(({term_ids}) => term_ids.includes(term_id)) : subjects,
        input,
        newestFirst,
      )
    },
  },
}
