import {DriverGpsService} from '#/features/trip-tracking/DriverGpsService'
import {RunningTripMarkerStore} from '#/features/trip-tracking/RunningTripMarkerStore'
import {recoverRunningTrip} from '#/features/trip-tracking/recoverRunningTrip'
import {preferences} from '#/platform/preferences'
import {SecureTokenStore} from '#/session/SecureTokenStore'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'

/**
 * `recoverRunningTrip` while nobody sees the program: the phone has ended it during a trip, and loads it again for the
 * next position. False when there is no trip to go on with.
 */
export async function recoverRunningTripUnseen(): Promise<boolean> {
  await preferences.load()
  if (await service(SecureTokenStore).isMissing()) return false
  const session = service(SessionCubit)
  if (!session.state.user) session.restoreRoleContext()
  await recoverRunningTrip()
  return (
    service(DriverGpsService).tripId !== undefined || service(RunningTripMarkerStore).read() !== undefined
  )
}
