import type {ComposerArguments} from '#/features/announcement-composer/AnnouncementComposerScreen'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/notifications/create': ComposerArguments | undefined
    '/teacher/notifications/create': ComposerArguments | undefined
  }
}

/** A text by itself is the kind of announcement to begin with. */
const read = (extra: unknown): ComposerArguments | undefined =>
  typeof extra === 'string' ? {type: extra} : recordIn<ComposerArguments>(extra)

const screen = async () =>
  (await import('#/features/announcement-composer/AnnouncementComposerScreen')).AnnouncementComposerScreen

export const routes = [
  route({path: '/supervisor/notifications/create', screen, read}),
  route({path: '/teacher/notifications/create', screen, read}),
]
