import type {Membership} from '#/session/SessionState'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/switch-school': Membership
  }
}

export const routes = [
  route({
    path: '/switch-school',
    screen: async () => (await import('#/session/SwitchSchoolScreen')).SwitchSchoolScreen,
    read: recordIn,
    // The sign-in page leads on to the home of the signed-in user.
    without: '/login',
  }),
]
