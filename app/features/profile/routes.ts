import {route} from '#/shell/router/Route'

export const routes = [
  route({path: '/profile', screen: async () => (await import('#/features/profile/ProfilePage')).ProfilePage}),
]
