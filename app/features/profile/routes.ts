import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/profile': undefined
  }
}

export const routes = [
  route({path: '/profile', screen: async () => (await import('#/features/profile/ProfilePage')).ProfilePage}),
]
