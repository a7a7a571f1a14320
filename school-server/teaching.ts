import type {Call} from './Call'
import {forbidden} from './refusals'
import type {Subject} from './schema.generated'
import {scopeOf} from './scope'

/** Tells which subjects, in which sections, are the caller's to mark: teachers have their own. Without a section, any will do. */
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

/** Refuses those who would change what others mark. */
export function checkOwn(call: Call, subject: Subject, section_id?: string | null) {
  if (!subjectsOf(call)(subject, section_id)) throw forbidden()
}
