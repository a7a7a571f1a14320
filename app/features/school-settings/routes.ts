import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/school-settings': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/school-settings',
    screen: async () => (await import('#/features/school-settings/SchoolSettingsPage')).SchoolSettingsPage,
  }),
]
