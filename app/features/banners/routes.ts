import {route} from '#/shell/router/Route'

export const routes = [
  route({
    path: '/supervisor/banners',
    screen: async () => (await import('#/features/banners/BannersScreen')).BannersScreen,
  }),
]
