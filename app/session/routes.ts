import type {Membership} from '#/session/SessionState'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

export const routes = [
  route<Membership>({
    path: '/switch-school',
    screen: async () => (await import('#/session/SwitchSchoolScreen')).SwitchSchoolScreen,
    read: recordIn<Membership>,
    // Which leads on to the home of whoever is signed in.
    without: '/login',
  }),
]
