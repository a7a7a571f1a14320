import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/parent-home-modules': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/parent-home-modules',
    screen: async () => (await import('#/features/parent-home/ParentHomeModulesPage')).ParentHomeModulesPage,
  }),
]
