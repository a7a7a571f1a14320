import {DriverGpsService, isTripGone} from '#/features/trip-tracking/DriverGpsService'
import {GpsQueueStore} from '#/features/trip-tracking/GpsQueueStore'
import {RunningTripMarkerStore} from '#/features/trip-tracking/RunningTripMarkerStore'
import {readStoredAnchor} from '#/features/trip-tracking/TripAnchor'
import {BusRepository} from '#/school/transport/BusRepository'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'

/** Goes on with this device's trip after a restart; resolves with whether it is tracked again. */
export async function recoverRunningTrip(): Promise<boolean> {
  const gps = service(DriverGpsService)
  const marker = service(RunningTripMarkerStore)
  const {user} = service(SessionCubit).state
  const trip = marker.read()
  if (!user || !trip || gps.tripId) return false
  const {tripId, busId} = trip
  const {generation} = gps
  const isOvertaken = () => generation !== gps.generation
  const withoutAsking = {mayRequestPermission: false}
  try {
    const running = await service(BusRepository).fetchActiveTrip(busId)
    if (isOvertaken()) return false
    if (running?.id !== tripId) {
      await marker.clearIfTrip(tripId)
      return false
    }
    // Somebody else has started the trip with the same phone.
    if (running.started_by_user_id !== user.id) return false
    return await gps.start(tripId, busId, gps.loadAnchor(running), withoutAsking)
  } catch (error) {
    if (isOvertaken()) return false
    if (isTripGone(error)) await marker.clearIfTrip(tripId)
    // Without a network the track goes on, too: after a sign-out, its state would have been deleted.
    const kept = service(GpsQueueStore).loadFilterState()
    if (isTripGone(error) || kept?.tripId !== tripId) return false
    return gps.start(tripId, busId, readStoredAnchor(kept.state), withoutAsking)
  }
}
