import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/login': undefined
    '/login-password': undefined
  }
}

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
