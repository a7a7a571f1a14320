import {route} from '#/shell/router/Route'
import {textIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/rosters': undefined
    '/supervisor/rosters/checklist': string
  }
}

export const routes = [
  route({
    path: '/supervisor/rosters',
    screen: async () => (await import('#/features/rosters/RostersScreen')).RostersScreen,
  }),
  route({
    path: '/supervisor/rosters/checklist',
    screen: async () => (await import('#/features/rosters/RosterChecklistScreen')).RosterChecklistScreen,
    read: textIn,
    without: '/supervisor/rosters',
    again: 'ids',
  }),
]
