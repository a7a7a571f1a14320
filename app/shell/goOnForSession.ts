import {watchRunningTripRecovery} from '#/features/bus-trip/watchRunningTripRecovery'
import {InAppNotificationPresenter} from '#/features/notifications/InAppNotificationPresenter'
import {resumeDownloads} from '#/school/files/resumeDownloads'
import {service} from '#/shell/service'

let isBegun = false

/** Starts the work beside the pages of a signed-in user. The first of those pages calls it. */
export function goOnForSession(): void {
  if (isBegun) return
  isBegun = true
  service(InAppNotificationPresenter).start()
  // Where the store of files cannot be opened, attachments are fetched when they are asked for.
  resumeDownloads().catch(() => {})
  watchRunningTripRecovery()
}
