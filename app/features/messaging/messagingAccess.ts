import {permissionAllowed} from '#/session/permissions'
import {
  currentUserRole,
  isCurrentUserTeacher,
  isGeneralSupervisorSession,
  type SessionState,
} from '#/session/SessionState'

const pages = {
  teacher: {
    chat: '/teacher/messages/chat',
    newConversation: '/teacher/messages/new',
    newTicket: '/teacher/messages/new-ticket',
    ticket: '/teacher/messages/ticket',
  },
  supervisor: {
    chat: '/supervisor/messages/chat',
    newConversation: '/supervisor/messages/new',
    newTicket: '/supervisor/messages/new-ticket',
    ticket: '/supervisor/messages/ticket',
  },
} as const

/** Where messages are read and written; teachers have pages of their own for it. */
export const messagePages = (session: SessionState) =>
  pages[isCurrentUserTeacher(session) ? 'teacher' : 'supervisor']

/** Teachers answer parents where they are asked to; those who run the school begin. */
export const canCreateTicket = (session: SessionState): boolean =>
  isGeneralSupervisorSession(session) ||
  (currentUserRole(session) === 'supervisor' && permissionAllowed(session, 'STUDENT_VIEW'))
