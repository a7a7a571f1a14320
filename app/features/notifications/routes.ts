/*
 * Registers the notification pages with the router. Their paths are merged into the typed Pages,
 * with undefined because they take no argument, and each screen's code is imported only when its
 * function is called.
 */
import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/notifications/settings': undefined
    '/supervisor/notification-settings': undefined
    '/supervisor/notifications': undefined
    '/teacher/notifications': undefined
  }
}

/**
 * Both the supervisor and the teacher path open this one screen.
 */
const centre = async () =>
  (await import('#/features/notifications/NotificationCentreScreen')).NotificationCentreScreen

export const routes = [
  route({path: '/supervisor/notifications', screen: centre}),
  route({path: '/teacher/notifications', screen: centre}),
  route({
    path: '/notifications/settings',
    screen: async () =>
      (await import('#/features/notifications/NotificationSettingsScreen')).NotificationSettingsScreen,
  }),
  route({
    path: '/supervisor/notification-settings',
    screen: async () =>
      (await import('#/features/notifications/SchoolNotificationSettingsScreen'))
        .SchoolNotificationSettingsScreen,
  }),
]
