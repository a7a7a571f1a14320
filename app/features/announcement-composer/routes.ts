import type {ComposerArguments} from '#/features/announcement-composer/AnnouncementComposerScreen'
import {findStudentName} from '#/school/students/findStudent'
import {route} from '#/shell/router/Route'
import {type Ids, recordIn} from '#/shell/router/readExtra'
import {service} from '#/shell/service'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/notifications/create': ComposerArguments | undefined
    '/teacher/notifications/create': ComposerArguments | undefined
  }
}

/** A text by itself is the type with which to begin. */
const read = (extra: unknown): ComposerArguments | undefined =>
  typeof extra === 'string' ? {type: extra} : recordIn<ComposerArguments>(extra)

async function again(ids: Ids): Promise<ComposerArguments> {
  if (!ids.notificationId) return findStudentName(ids)
  const {AnnouncementsRepository} = await import('#/features/announcements/AnnouncementsRepository')
  return {notification: await service(AnnouncementsRepository).getAnnouncement(ids.notificationId)}
}

const screen = async () =>
  (await import('#/features/announcement-composer/AnnouncementComposerScreen')).AnnouncementComposerScreen

export const routes = [
  route({path: '/supervisor/notifications/create', screen, read, again}),
  route({path: '/teacher/notifications/create', screen, read, again}),
]
