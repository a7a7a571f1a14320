import type {Call} from './Call'
import type {Subject} from './schema.generated'
import {scopeOf} from './scope'

/** Tells which subjects, in which sections, are the caller's to mark: teachers have their own. */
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
      : isInScope({grade_id, section_id: section_id ?? null})
}
