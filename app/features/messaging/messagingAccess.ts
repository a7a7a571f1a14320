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

/** The pages for messages; teachers have their own. */
export const messagePages = (session: SessionState) =>
  pages[isCurrentUserTeacher(session) ? 'teacher' : 'supervisor']

/** Teachers may only answer parents; those who run the school may write first. */
export const canCreateTicket = (session: SessionState): boolean =>
  isGeneralSupervisorSession(session) ||
  (currentUserRole(session) === 'supervisor' && permissionAllowed(session, 'STUDENT_VIEW'))
