import type {DeepLinkPayload} from '#/features/notifications/DeepLinkService'
import {reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'

/** Opens a notification's page, as soon as somebody is signed in. */
export async function openDeepLink(payload: DeepLinkPayload): Promise<void> {
  try {
    const {DeepLinkService} = await import('#/features/notifications/DeepLinkService')
    service(DeepLinkService).handle(payload)
  } catch (error) {
    reportError(error, 'openDeepLink')
  }
}
