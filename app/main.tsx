import {backgroundWork} from '#/platform/background-work'
import {device} from '#/platform/device'
import {defineSharingTask} from '#/platform/geolocation/sharingTask'
import {launchScreen} from '#/platform/launch-screen'
import {push} from '#/platform/push'
import {StartView} from '#/shell/StartView'
import {start} from '#/shell/start'

// By its own path, since the package's index brings along what only phones have.
const {default: registerRootComponent} = require('expo/src/launch/registerRootComponent')

launchScreen.hold()
backgroundWork.define(async () => (await import('#/school/files/resumeDownloads')).resumeDownloadsUnseen())
defineSharingTask(async () => {
  const {recoverRunningTripUnseen} = await import('#/features/trip-tracking/recoverRunningTripUnseen')
  return recoverRunningTripUnseen()
})
push.define(async () => (await import('#/features/notifications/pushReceiver')).pushReceiver)
// A phone may load the program for that alone. A browser always shows it, and begins before there is a view.
const begun = device.type === 'WEB' ? start() : undefined
registerRootComponent(() => <StartView begun={begun} />)
