import {route} from '#/shell/router/Route'

export const routes = [
  route({
    path: '/force-update',
    screen: async () => (await import('#/features/app-version/ForceUpdateScreen')).ForceUpdateScreen,
  }),
]
