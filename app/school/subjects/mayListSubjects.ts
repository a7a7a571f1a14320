import {permissionCodesIn} from '#/session/permissions'
import {isCurrentUserTeacher, type SessionState} from '#/session/SessionState'

/** Whether the user may choose among all of the school's subjects. Teachers have their own. */
export const mayListSubjects = (session: SessionState): boolean =>
  isCurrentUserTeacher(session) ||
  permissionCodesIn(session, [
    'SUBJECT_VIEW',
    'MARK_VIEW',
    'TEACHING_ASSIGNMENT_MANAGE',
    'SCHEDULE_MANAGE',
    'NOTIFICATION_SEND',
  ])
