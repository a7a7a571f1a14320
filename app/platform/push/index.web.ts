import type {PushService} from '#/platform/push/PushService'

/** A page hears of everything by the server's stream of events, for as long as it is open. */
export const push: PushService = {
  define() {},
  token: async () => undefined,
  listen: () => () => {},
}
