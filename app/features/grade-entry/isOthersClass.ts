import {isCurrentUserTeacher, type SessionState} from '#/session/SessionState'

/** A teacher may look at the marks in other teachers' subjects, and changes only those in their own. */
export const isOthersClass = (
  session: SessionState,
  subjectId: string | undefined,
  sectionId: string | undefined,
): boolean =>
  isCurrentUserTeacher(session) &&
  session.teacherAssignmentsLoaded &&
  !session.teacherAssignments.some(
    ({subject_id, section_id}) => subject_id === subjectId && (!sectionId || section_id === sectionId),
  )
