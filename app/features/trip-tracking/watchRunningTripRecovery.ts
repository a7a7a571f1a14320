import {RunningTripMarkerStore} from '#/features/trip-tracking/RunningTripMarkerStore'
import {addLaunchIntentListener} from '#/platform/launch-intents'
import {lifecycle} from '#/platform/lifecycle'
import {SessionCubit} from '#/session/SessionCubit'
import {TrackedTrip} from '#/session/TrackedTrip'
import {service} from '#/shell/service'

/**
 * Brings a driver back to a trip that still runs: at start, when somebody signs in and when the program comes to
 * the front. Everybody else needs nothing of it, so it is loaded only for a device that has begun a trip.
 */
export function watchRunningTripRecovery(): void {
  const session = service(SessionCubit)
  const resume = async () => {
    if (!session.state.user || !lifecycle.isInForeground || service(TrackedTrip).isRunning()) return
    if (!service(RunningTripMarkerStore).read()) return
    const {recoverRunningTrip} = await import('#/features/trip-tracking/recoverRunningTrip')
    await recoverRunningTrip()
  }
  const openPage = async () => {
    if (!service(TrackedTrip).isRunning()) return
    const {openRunningTripScreen} = await import('#/features/trip-tracking/openRunningTripScreen')
    openRunningTripScreen()
  }
  // What cannot be had now is tried again the next time.
  const begin = () =>
    void resume()
      .then(openPage)
      .catch(() => {})
  begin()
  session.listen(({user}, before) => user?.id !== before.user?.id && begin())
  lifecycle.listen(isInForeground => isInForeground && void resume().catch(() => {}))
  addLaunchIntentListener(() => void openPage().catch(() => {}))
}
