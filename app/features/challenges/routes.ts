import {findStudentName} from '#/school/students/findStudent'
import type {OfStudent} from '#/school/students/records'
import {route} from '#/shell/router/Route'
import {argumentsWith} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/challenges/roster': {readonly announcementId: string}
    '/supervisor/students/challenges': OfStudent
  }
}

export const routes = [
  route({
    path: '/supervisor/challenges/roster',
    screen: async () => (await import('#/features/challenges/ChallengeRosterScreen')).ChallengeRosterScreen,
    read: argumentsWith('announcementId'),
    without: '/supervisor/notifications',
    again: 'ids',
  }),
  route({
    path: '/supervisor/students/challenges',
    screen: async () =>
      (await import('#/features/challenges/StudentChallengesScreen')).StudentChallengesScreen,
    read: argumentsWith('studentUserId'),
    without: '/supervisor/notifications',
    again: findStudentName,
  }),
]
