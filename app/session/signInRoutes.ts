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
]
