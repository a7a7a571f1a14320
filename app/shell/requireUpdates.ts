import {AppVersionChecker} from '#/features/app-version/AppVersionChecker'
import {RunningTripMarkerStore} from '#/features/trip-tracking/RunningTripMarkerStore'
import {SessionCubit} from '#/session/SessionCubit'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {update} from '#/shell/startRouter'

/** Leads to the update for as long as the school says that this version may no longer be used. */
export function requireUpdates(): void {
  const versions = service(AppVersionChecker)
  // A required update waits until the bus has arrived: a driver must be able to record his students. The device knows
  // of a trip that was begun here right after a restart, long before the school answers.
  const isDriving = () =>
    service(SessionCubit).state.user !== undefined && service(RunningTripMarkerStore).read() !== undefined
  update.isDue = () => versions.state.requiredUpdate !== undefined && !isDriving()
  versions.listen(() => service(Router).refresh())
  versions.startAppVersionCheck()
}
