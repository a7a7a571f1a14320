import {route} from '#/shell/router/Route'

export const routes = [
  route({
    path: '/supervisor/school-settings',
    screen: async () =>
      (await import('#/features/school-settings/SchoolSettingsScreen')).SchoolSettingsScreen,
  }),
]
