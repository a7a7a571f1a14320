import type {Notifications} from '#/platform/notifications/Notifications'

/** In a browser the program speaks only on its own page. */
export const notifications: Notifications = {
  async askPermission() {},
  isAllowed: async () => true,
  openSettings() {},
  async show() {},
  dismissAll() {},
  listen() {},
}
