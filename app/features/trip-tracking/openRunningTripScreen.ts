import {DriverGpsService} from '#/features/trip-tracking/DriverGpsService'
import {type Page, Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

const path = '/supervisor/transport-trip'

/** Opens the page of the trip that runs on this device, unless it is open already. */
export function openRunningTripScreen(): void {
  const {busId, tripId, owner} = service(DriverGpsService)
  const router = service(Router)
  if (!busId || owner) return
  // The page for a required update may have been quicker. From now on it waits for the trip.
  router.refresh()
  // Opened without a bus, the page shows the running trip.
  const shown = {busId, tripId, ...(router.current && tripOn(router.current))}
  const isThere = router.current?.path === path && shown.busId === busId && shown.tripId === tripId
  if (!isThere) void router.push(path, busId)
}

/** A page's argument, also before a reload. */
function tripOn({extra, kept}: Page): object | undefined {
  const asked = extra ?? kept?.ids
  return typeof asked === 'string' ? {busId: asked} : (asked as object | undefined)
}
