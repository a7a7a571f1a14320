/*
 * Registers the path of the transport settings page and imports the screen's module when the route
 * asks for it.
 */
import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/transport-settings': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/transport-settings',
    screen: async () =>
      (await import('#/features/transport-settings/TransportSettingsScreen')).TransportSettingsScreen,
  }),
]
