import {route} from '#/shell/router/Route'

export const routes = [
  route({
    path: '/supervisor/parent-home-modules',
    screen: async () =>
      (await import('#/features/parent-home/ParentHomeModulesScreen')).ParentHomeModulesScreen,
  }),
]
