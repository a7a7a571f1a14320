import {watchRunningTripRecovery} from '#/features/bus-trip/watchRunningTripRecovery'
import {InAppNotificationPresenter} from '#/features/notifications/InAppNotificationPresenter'
import {resumeDownloads} from '#/school/files/resumeDownloads'
import {service} from '#/shell/service'

let isBegun = false

/** What runs beside the pages of whoever is signed in. The first of those pages begins it. */
export function goOnForSession(): void {
  if (isBegun) return
  isBegun = true
  service(InAppNotificationPresenter).start()
  // Without the store the attachments are fetched when they are asked for.
  resumeDownloads().catch(() => {})
  watchRunningTripRecovery()
}
