import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/student-custom-fields': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/student-custom-fields',
    screen: async () =>
      (await import('#/features/custom-fields/CustomFieldsSettingsScreen')).CustomFieldsSettingsScreen,
  }),
]
