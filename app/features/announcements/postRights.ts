import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {
  currentUserRole,
  isCurrentUserTeacher,
  isGeneralSupervisorSession,
  isSupervisorInContext,
  type SessionState,
} from '#/session/SessionState'

/*
 * What somebody may do with an announcement. The server enforces it; here it decides what is offered.
 */

export const isOwnPost = ({sender_user_id}: AnnouncementDetails, {user}: SessionState): boolean =>
  sender_user_id !== null && sender_user_id === user?.id

const isHiddenFromParents = ({type, visible_to_parents}: AnnouncementDetails): boolean =>
  type === 'INTERNAL' || (type === 'NOTES_SKILLS' && !visible_to_parents)

/** How many have read it says something only of what parents get. */
export const hasReaders = (post: AnnouncementDetails): boolean =>
  post.is_sent && !isHiddenFromParents(post) && post.audience_students_count > 0

export const maySeeReports = (post: AnnouncementDetails, session: SessionState): boolean =>
  !isHiddenFromParents(post) && (isOwnPost(post, session) || isSupervisorInContext(session))

/** Teachers only while nobody has agreed: what was refused they mend, and it waits again. */
export function mayEditPost(post: AnnouncementDetails, session: SessionState): boolean {
  if (!isOwnPost(post, session)) return isGeneralSupervisorSession(session)
  const isOpen = post.approval_status === 'PENDING' || post.approval_status === 'REJECTED'
  return isOpen || currentUserRole(session) !== 'teacher'
}

/** Comments are between parents and whoever wrote to them; supervisors may join in. */
export function mayComment(post: AnnouncementDetails, session: SessionState): boolean {
  const isOthers = isCurrentUserTeacher(session) && !isOwnPost(post, session)
  return hasComments(post, session) && post.comments_mode !== 'CLOSED' && !isOthers
}

/** A rating is answered by stars alone. */
export const hasComments = ({type}: AnnouncementDetails, session: SessionState): boolean =>
  type !== 'RATING' && session.announcementCommentsEnabled

/** Who decides which comments parents see. */
export const mayModerate = (post: AnnouncementDetails, session: SessionState): boolean =>
  isOwnPost(post, session) || isSupervisorInContext(session)
