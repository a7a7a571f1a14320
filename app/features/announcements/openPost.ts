import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {isCurrentUserTeacher, type SessionState} from '#/session/SessionState'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/** Resolves when the page is left. */
export function openPost(notification: AnnouncementDetails, session: SessionState): Promise<unknown> {
  const router = service(Router)
  // Its points are what people come for.
  if (notification.type === 'POINTS_CHALLENGE' && notification.is_sent) {
    return router.push('/supervisor/challenges/roster', {announcementId: notification.id})
  }
  return isCurrentUserTeacher(session)
    ? router.push('/teacher/notifications/detail', {notification})
    : router.push('/supervisor/notifications/detail', {notification})
}

/** Opens it where announcements are written. */
export const editPost = (notification: AnnouncementDetails, session: SessionState): Promise<unknown> =>
  isCurrentUserTeacher(session)
    ? service(Router).push('/teacher/notifications/create', {notification})
    : service(Router).push('/supervisor/notifications/create', {notification})

/** Who has read it, or what each parent has answered. */
export const openReport = (
  report: 'seen-report' | 'responses-report',
  {id: announcementId}: AnnouncementDetails,
  session: SessionState,
): Promise<unknown> =>
  isCurrentUserTeacher(session)
    ? service(Router).push(`/teacher/announcements/${report}`, {announcementId})
    : service(Router).push(`/supervisor/announcements/${report}`, {announcementId})
