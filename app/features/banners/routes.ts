import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/banners': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/banners',
    screen: async () => (await import('#/features/banners/BannersScreen')).BannersScreen,
  }),
]
