import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {canCreateAnnouncement, permissionAllowed} from '#/session/permissions'
import {
  isCurrentUserTeacher,
  isGeneralSupervisorSession,
  isSupervisorInContext,
  type SessionState,
} from '#/session/SessionState'

/* A user's rights to an announcement. The server enforces them; here they decide which buttons are offered. */

export const isOwnAnnouncement = ({sender_user_id}: AnnouncementDetails, {user}: SessionState): boolean =>
  sender_user_id !== null && sender_user_id === user?.id

const isHiddenFromParents = ({type, visible_to_parents}: AnnouncementDetails): boolean =>
  type === 'INTERNAL' || (type === 'NOTES_SKILLS' && !visible_to_parents)

/** The number of readers only counts for announcements that parents get. */
export const showsSeenSummary = (post: AnnouncementDetails): boolean =>
  post.is_sent && !isHiddenFromParents(post) && post.audience_students_count > 0

export const canOpenSeenReport = (post: AnnouncementDetails, session: SessionState): boolean =>
  canCreateAnnouncement(session) &&
  !isHiddenFromParents(post) &&
  (isOwnAnnouncement(post, session) || isSupervisorInContext(session))

/** People open a running challenge for the students' points. Whoever sees no students reads the announcement. */
export const opensRoster = ({type, is_sent}: AnnouncementDetails, session: SessionState): boolean =>
  type === 'POINTS_CHALLENGE' && is_sent && permissionAllowed(session, 'STUDENT_VIEW')

/** Teachers may only change it before its approval: they mend a rejected one, and it waits again. */
export function mayEditPost(post: AnnouncementDetails, session: SessionState): boolean {
  if (!canCreateAnnouncement(session)) return false
  if (!isOwnAnnouncement(post, session)) return isGeneralSupervisorSession(session)
  const isOpen = post.approval_status === 'PENDING' || post.approval_status === 'REJECTED'
  return isOpen || !isCurrentUserTeacher(session)
}

/** Comments are between parents and the announcement's writer; supervisors may join in. */
export function canCommentOnAnnouncement(post: AnnouncementDetails, session: SessionState): boolean {
  const isOthers = isCurrentUserTeacher(session) && !isOwnAnnouncement(post, session)
  return commentsSectionShown(post.type, session) && post.comments_mode !== 'CLOSED' && !isOthers
}

/** A rating is answered by stars alone. */
export const commentsSectionShown = (type: string, session: SessionState): boolean =>
  type !== 'RATING' && session.announcementCommentsEnabled

/** Whether the user decides which comments parents see, and whether a challenge goes on. */
export const mayModerate = (post: AnnouncementDetails, session: SessionState): boolean =>
  isOwnAnnouncement(post, session) || isSupervisorInContext(session)
