import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {opensRoster} from '#/features/announcements/postRights'
import {isCurrentUserTeacher, type SessionState} from '#/session/SessionState'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/** Resolves when the page is left. */
export function openPost(notification: AnnouncementDetails, session: SessionState): Promise<unknown> {
  const router = service(Router)
  if (opensRoster(notification, session)) {
    return router.push('/supervisor/challenges/roster', {announcementId: notification.id})
  }
  return isCurrentUserTeacher(session)
    ? router.push('/teacher/notifications/detail', {notification})
    : router.push('/supervisor/notifications/detail', {notification})
}

/** Opens the announcement on the page on which it can be changed. */
export const editPost = (notification: AnnouncementDetails, session: SessionState): Promise<unknown> =>
  isCurrentUserTeacher(session)
    ? service(Router).push('/teacher/notifications/create', {notification})
    : service(Router).push('/supervisor/notifications/create', {notification})

/** The list of readers, or of each parent's answer. */
export const openReport = (
  report: 'seen-report' | 'responses-report',
  {id: announcementId}: AnnouncementDetails,
  session: SessionState,
): Promise<unknown> =>
  isCurrentUserTeacher(session)
    ? service(Router).push(`/teacher/announcements/${report}`, {announcementId})
    : service(Router).push(`/supervisor/announcements/${report}`, {announcementId})
