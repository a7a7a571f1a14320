import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/notifications': undefined
    '/teacher/notifications': undefined
  }
}

const centre = async () =>
  (await import('#/features/notifications/NotificationCentreScreen')).NotificationCentreScreen

export const routes = [
  route({path: '/supervisor/notifications', screen: centre}),
  route({path: '/teacher/notifications', screen: centre}),
]
