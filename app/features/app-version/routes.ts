import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/force-update': undefined
  }
}

export const routes = [
  route({
    path: '/force-update',
    screen: async () => (await import('#/features/app-version/ForceUpdateScreen')).ForceUpdateScreen,
  }),
]
