import type {PushService} from '#/platform/push/PushService'

/** No push service is set up yet. */
export const push: PushService = {
  token: async () => undefined,
  listen: () => () => {},
}
