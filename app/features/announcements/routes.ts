import type {AnnouncementListArguments} from '#/features/announcements/AnnouncementsScreen'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/announcements': AnnouncementListArguments | undefined
    '/teacher/announcements': AnnouncementListArguments | undefined
  }
}

const screen = async () => (await import('#/features/announcements/AnnouncementsScreen')).AnnouncementsScreen

export const routes = [
  route({path: '/supervisor/announcements', screen, read: recordIn}),
  route({path: '/teacher/announcements', screen, read: recordIn}),
]
