import {backgroundWork} from '#/platform/background-work'
import {defineSharingTask} from '#/platform/geolocation/sharingTask'
import {push} from '#/platform/push'

/** The tasks for which a phone loads the program while nobody sees it. */
export function defineUnseenWork(): void {
  backgroundWork.define(async () => (await import('#/school/files/resumeDownloads')).resumeDownloadsUnseen())
  defineSharingTask(async () => {
    const {recoverRunningTripUnseen} = await import('#/features/trip-tracking/recoverRunningTripUnseen')
    return recoverRunningTripUnseen()
  })
  push.define(async () => (await import('#/features/notifications/pushReceiver')).pushReceiver)
}
