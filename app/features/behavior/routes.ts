import {findStudentName} from '#/school/students/findStudent'
import type {OfStudent} from '#/school/students/records'
import {route} from '#/shell/router/Route'
import {argumentsWith} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/student-behavior': OfStudent
    '/supervisor/student-notes-skills': OfStudent
    '/supervisor/students/home-positives': OfStudent
  }
}

export const routes = [
  route({
    path: '/supervisor/student-behavior',
    screen: async () => (await import('#/features/behavior/BehaviorTimelineScreen')).BehaviorTimelineScreen,
    read: argumentsWith('studentUserId'),
    without: '/supervisor/notifications',
    again: findStudentName,
  }),
  route({
    path: '/supervisor/student-notes-skills',
    screen: async () =>
      (await import('#/features/behavior/StudentNotesSkillsScreen')).StudentNotesSkillsScreen,
    read: argumentsWith('studentUserId'),
    without: '/supervisor/notifications',
    again: findStudentName,
  }),
  route({
    path: '/supervisor/students/home-positives',
    screen: async () => (await import('#/features/behavior/HomePositivesScreen')).HomePositivesScreen,
    read: argumentsWith('studentUserId'),
    without: '/supervisor/notifications',
    again: findStudentName,
  }),
]
