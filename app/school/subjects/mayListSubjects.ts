import {permissionCodesIn} from '#/session/permissions'
import {isCurrentUserTeacher, type SessionState} from '#/session/SessionState'

/** Whether somebody can choose among the school's subjects. Teachers have their own at hand. */
export const mayListSubjects = (session: SessionState): boolean =>
  isCurrentUserTeacher(session) ||
  permissionCodesIn(session, [
    'SUBJECT_VIEW',
    'MARK_VIEW',
    'TEACHING_ASSIGNMENT_MANAGE',
    'SCHEDULE_MANAGE',
    'NOTIFICATION_SEND',
  ])
