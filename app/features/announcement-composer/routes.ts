import type {ComposerArguments} from '#/features/announcement-composer/AnnouncementComposerScreen'
import type {ComposerPresets} from '#/features/announcement-composer/composerStart'
import {findStudentName} from '#/school/students/findStudent'
import {route} from '#/shell/router/Route'
import {type Ids, idsIn, recordIn} from '#/shell/router/readExtra'
import {service} from '#/shell/service'
import {equalValues} from '#/state/equalValues'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/notifications/create': ComposerArguments | undefined
    '/teacher/notifications/create': ComposerArguments | undefined
  }
}

/** A text by itself is the kind of announcement to begin with. */
const read = (extra: unknown): ComposerArguments | undefined =>
  typeof extra === 'string' ? {type: extra} : recordIn<ComposerArguments>(extra)

/**
 * What somebody was writing when the page was loaded again tells what it was begun with: for which child, or which
 * assessment.
 */
async function again({notificationId, ...ids}: Ids): Promise<ComposerArguments> {
  if (notificationId) {
    const {AnnouncementsRepository} = await import('#/features/announcements/AnnouncementsRepository')
    return {notification: await service(AnnouncementsRepository).getAnnouncement(notificationId)}
  }
  const {unsentAnnouncements} = await import('#/features/announcement-composer/unsentAnnouncements')
  const written = unsentAnnouncements.list().find(({place}) => equalValues(idsIn(place), ids))
  return (written?.place as ComposerPresets | undefined) ?? findStudentName(ids)
}

const screen = async () =>
  (await import('#/features/announcement-composer/AnnouncementComposerScreen')).AnnouncementComposerScreen

export const routes = [
  route({path: '/supervisor/notifications/create', screen, read, again}),
  route({path: '/teacher/notifications/create', screen, read, again}),
]
