import {isCurrentUserTeacher, type SessionState} from '#/session/SessionState'

/** A teacher may look at the marks of what others teach, and changes only those of their own subjects. */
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
