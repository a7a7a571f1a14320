import {hasPermission} from '#/session/permissions'
import {isCurrentUserTeacher, type SessionState} from '#/session/SessionState'

/** Whether the user may see the families' fees. */
export const maySeeFees = (session: SessionState): boolean =>
  hasPermission(session, 'TUITION_VIEW') && !isCurrentUserTeacher(session)
