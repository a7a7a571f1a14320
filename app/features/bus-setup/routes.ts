import {route} from '#/shell/router/Route'
import {argumentsWith, textIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    /** The id of a bus, or nothing for a new one. */
    '/supervisor/bus-edit': string | undefined
    /** The id of a bus. */
    '/supervisor/bus-trips': string
    /** A text by itself is the bus's id. */
    '/supervisor/bus-people': string | {readonly busId: string; readonly templateId?: string}
    '/supervisor/bus-people-picker': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/bus-edit',
    screen: async () => (await import('#/features/bus-setup/BusFormScreen')).BusFormScreen,
    read: textIn,
    again: 'ids',
  }),
  route({
    path: '/supervisor/bus-trips',
    screen: async () => (await import('#/features/bus-setup/TripTemplatesScreen')).TripTemplatesScreen,
    read: textIn,
    without: '/supervisor/buses',
    again: 'ids',
  }),
  route({
    path: '/supervisor/bus-people',
    screen: async () =>
      (await import('#/features/bus-setup/ManageStudentsCrewScreen')).ManageStudentsCrewScreen,
    read: argumentsWith('busId'),
    without: '/supervisor/buses',
    again: 'ids',
  }),
  route({
    path: '/supervisor/bus-people-picker',
    screen: async () => (await import('#/features/bus-setup/BusPeoplePickerScreen')).BusPeoplePickerScreen,
  }),
]
