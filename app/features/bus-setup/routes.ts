import {route} from '#/shell/router/Route'
import {textIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    /** The id of a bus, or nothing for a new one. */
    '/supervisor/bus-edit': string | undefined
    /** The id of a bus. */
    '/supervisor/bus-trips': string
  }
}

export const routes = [
  route({
    path: '/supervisor/bus-edit',
    screen: async () => (await import('#/features/bus-setup/BusFormScreen')).BusFormScreen,
    read: textIn,
  }),
  route({
    path: '/supervisor/bus-trips',
    screen: async () => (await import('#/features/bus-setup/TripTemplatesScreen')).TripTemplatesScreen,
    read: textIn,
    without: '/supervisor/buses',
  }),
]
