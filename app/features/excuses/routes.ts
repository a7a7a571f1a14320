import type {ExcusesOfStudent} from '#/features/excuses/ExcusesListScreen'
import type {AbsenceExcuse} from '#/features/excuses/records'
import {findStudentName} from '#/school/students/findStudent'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/excuses': ExcusesOfStudent | undefined
    '/supervisor/excuses/detail': AbsenceExcuse
  }
}

export const routes = [
  route({
    path: '/supervisor/excuses',
    screen: async () => (await import('#/features/excuses/ExcusesListScreen')).ExcusesListScreen,
    read: extra => recordIn<ExcusesOfStudent>(extra),
    again: findStudentName,
  }),
  route({
    path: '/supervisor/excuses/detail',
    screen: async () => (await import('#/features/excuses/ExcuseReviewScreen')).ExcuseReviewScreen,
    read: extra => recordIn<AbsenceExcuse>(extra),
    without: '/supervisor/excuses',
  }),
]
