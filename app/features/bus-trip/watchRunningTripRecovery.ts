import {FloatingCubit} from '#/components/floating/FloatingCubit'
import {recordingsKey} from '#/features/bus-trip/recordingsKey'
import {RunningTripMarkerStore} from '#/features/trip-tracking/RunningTripMarkerStore'
import {connectivity} from '#/platform/connectivity'
import {addLaunchIntentListener} from '#/platform/launch-intents'
import {lifecycle} from '#/platform/lifecycle'
import {preferences} from '#/platform/preferences'
import {SessionCubit} from '#/session/SessionCubit'
import {TrackedTrip} from '#/session/TrackedTrip'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/**
 * Leads a driver back to his running trip, and sends its recordings: at the start, after a sign-in and when the program
 * comes to the front. It is loaded only for a device that has begun a trip, or has recordings.
 */
export function watchRunningTripRecovery(): void {
  const session = service(SessionCubit)
  const trip = service(TrackedTrip)
  const resume = async () => {
    if (!session.state.user || !lifecycle.isInForeground || trip.isRunning()) return
    if (!service(RunningTripMarkerStore).read()) return
    trip.isLookedFor = true
    try {
      const {recoverRunningTrip} = await import('#/features/trip-tracking/recoverRunningTrip')
      await recoverRunningTrip()
    } finally {
      trip.isLookedFor = false
    }
  }
  const openPage = async () => {
    if (!trip.isRunning()) return
    const {openRunningTripScreen} = await import('#/features/trip-tracking/openRunningTripScreen')
    openRunningTripScreen()
  }
  const bringRecordings = async () => {
    const {user} = session.state
    if (!user || preferences.get(recordingsKey(user.id)) === undefined) return
    const {StudentRecordings} = await import('#/features/bus-trip/StudentRecordings')
    await service(StudentRecordings).resumeAll()
  }
  // After a failure this is tried again the next time.
  const goOn = () => {
    void resume().catch(() => {})
    void bringRecordings().catch(() => {})
  }
  // The school's answer may take long: a driver who does something else by then must not be disturbed.
  const isBusy = () =>
    service(Router).canPop || service(FloatingCubit).state.layers.some(({isOpen}) => isOpen)
  const begin = () => {
    void resume()
      .then(() => (isBusy() ? undefined : openPage()))
      .catch(() => {})
    void bringRecordings().catch(() => {})
  }
  begin()
  session.listen(({user}, before) => user?.id !== before.user?.id && begin())
  lifecycle.listen(isInForeground => isInForeground && goOn())
  connectivity.listen(kind => kind !== 'none' && goOn())
  addLaunchIntentListener(() => void openPage().catch(() => {}))
}
