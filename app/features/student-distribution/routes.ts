/*
 * Ties the page's path to its screen, whose module is imported only when `screen` is called.
 */
import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/student-distribution': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/student-distribution',
    screen: async () =>
      (await import('#/features/student-distribution/StudentDistributionScreen')).StudentDistributionScreen,
  }),
]
