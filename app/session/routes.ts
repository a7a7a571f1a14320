import type {Membership} from '#/session/SessionState'
import {route} from '#/shell/router/Route'

export const routes = [
  route({
    path: '/login',
    screen: async () => (await import('#/session/OtpSignInScreen')).OtpSignInScreen,
  }),
  route({
    path: '/login-password',
    screen: async () => (await import('#/session/PasswordSignInScreen')).PasswordSignInScreen,
  }),
  route<Membership>({
    path: '/switch-school',
    screen: async () => (await import('#/session/SwitchSchoolScreen')).SwitchSchoolScreen,
    read: extra => extra as Membership | undefined,
    // Which leads on to the home of whoever is signed in.
    without: '/login',
  }),
]
