import {page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {invalid, notFound} from '../../service/refusals'
import {scopeOf} from '../people/scope'
import {ofStaffPages} from '../people/systemRoles'

export const rules: Rules = {
  queries: {
    teacherAssignmentList(call, {input}) {
      const isOwn = input.filter?.teacher_user_id === call.user.id
      if (!isOwn) call.requirePermission(...ofStaffPages, 'TEACHING_ASSIGNMENT_MANAGE', 'SCHEDULE_MANAGE')
      return page(call.school.TeacherAssignment.where(input.filter), input)
    },
  },

  mutations: {
    teacherAssignmentSet(call, {input}) {
      call.requirePermission('TEACHING_ASSIGNMENT_MANAGE')
      const {TeacherAssignment, Subject, Section, User} = call.school
      const {subject_ids, ...place} = input
      const teacher = User.get(place.teacher_user_id)
      const section = Section.get(place.section_id)
      const subjects = subject_ids.map(id => Subject.get(id))
      if (teacher.role !== 'TEACHER') throw invalid('teacher_user_id', notATeacher)
      if (subjects.some(subject => subject.grade_id !== section.grade_id))
        throw invalid('subject_ids', otherGrade)

      const before = TeacherAssignment.where(place)
      const isAdding = subject_ids.some(id => !before.some(({subject_id}) => subject_id === id))
      if (isAdding && !scopeOf(call)({grade_id: section.grade_id, section_id: section.id})) throw notFound()
      for (const assignment of before) {
        if (!subject_ids.includes(assignment.subject_id)) TeacherAssignment.remove(assignment)
      }
      return subjects.map(
        ({id}) =>
          before.find(assignment => assignment.subject_id === id) ??
          TeacherAssignment.add({...place, subject_id: id}),
      )
    },
  },
}

const notATeacher = {ar: 'هذا المستخدم ليس معلّماً', en: 'This user is not a teacher'}

const otherGrade = {
  ar: 'المادة لا تُدرَّس في صف هذه الشعبة',
  en: 'The subject is not taught in this section’s grade',
}
