import type {AnnouncementDetailArguments} from '#/features/announcement-detail/AnnouncementDetailScreen'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/notifications/detail': AnnouncementDetailArguments
    '/teacher/notifications/detail': AnnouncementDetailArguments
  }
}

/** A text by itself is the announcement's id. */
function read(extra: unknown): AnnouncementDetailArguments | undefined {
  if (typeof extra === 'string') return {notificationId: extra}
  const given = recordIn<{notification?: object; notificationId?: string}>(extra)
  return given?.notification || given?.notificationId ? (given as AnnouncementDetailArguments) : undefined
}

const screen = async () =>
  (await import('#/features/announcement-detail/AnnouncementDetailScreen')).AnnouncementDetailScreen

export const routes = [
  route({
    path: '/supervisor/notifications/detail',
    screen,
    read,
    without: '/supervisor/announcements',
    again: 'ids',
  }),
  route({
    path: '/teacher/notifications/detail',
    screen,
    read,
    without: '/teacher/announcements',
    again: 'ids',
  }),
]
