import type {Notifications} from '#/platform/notifications/Notifications'

/** In a browser the program speaks only on its own page. */
export const notifications: Notifications = {
  askPermission() {},
  isAllowed: async () => true,
  openSettings() {},
  show() {},
  listen() {},
}
