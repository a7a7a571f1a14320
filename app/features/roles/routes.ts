import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/roles': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/roles',
    screen: async () => (await import('#/features/roles/RolesScreen')).RolesScreen,
  }),
]
