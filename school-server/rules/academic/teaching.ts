import type {Call} from '../../service/Call'
import {conflict, forbidden} from '../../service/refusals'
import type {Assessment, Subject} from '../../service/schema.generated'
import {scopeOf} from '../people/scope'
import {studentIn} from './classes'

/** Tells which subjects the caller may mark in a section, or in any section when none is given. */
export function subjectsOf(call: Call): (subject: Subject, section_id?: string | null) => boolean {
  const {school, user} = call
  const isInScope = scopeOf(call)
  return ({id: subject_id, grade_id}, section_id) =>
    user.role === 'TEACHER'
      ? school.TeacherAssignment.count({
          teacher_user_id: user.id,
          subject_id,
          section_id: section_id ?? null,
        }) > 0
      : isInScope({grade_id, section_id: section_id ?? null}) ||
        (!section_id &&
          !!grade_id &&
          school.Section.where({grade_id}).some(({id}) => isInScope({section_id: id})))
}

/** A teacher may change only assessments of sections in which they teach the subject. */
export function checkOwn(call: Call, subject: Subject, section_id?: string | null) {
  if (!subjectsOf(call)(subject, section_id)) throw forbidden()
}

/** Refuses to change assessments that also have marks from sections of other teachers. */
export function checkOwnMarks(call: Call, subject: Subject, assessments: readonly Assessment[]) {
  const {school} = call
  const isOwn = subjectsOf(call)
  const year = subject.academic_year_id ?? school.presentYear.id
  const marks = assessments.flatMap(({id}) => school.StudentGrade.where({assessment_id: id}))
  const sections = new Set(marks.map(mark => studentIn(school, mark.student_user_id, year).section_id))
  if ([...sections].some(section_id => !isOwn(subject, section_id))) throw conflict(othersHaveMarked)
}

const othersHaveMarked = {
  ar: 'في هذا التقييم علامات لشُعب أخرى. لا يغيّر علامته العظمى ووزنه إلا من يدرّسها كلها أو الإدارة.',
  en: 'Other sections have marks in this assessment. Only the office, or whoever teaches all of them, can change its maximum and weight.',
}
