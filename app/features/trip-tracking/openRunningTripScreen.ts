import {DriverGpsService} from '#/features/trip-tracking/DriverGpsService'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

const path = '/supervisor/transport-trip'

/** Leads the driver back to the trip that runs on this device, unless its page is there. */
export function openRunningTripScreen(): void {
  const {busId, owner} = service(DriverGpsService)
  const router = service(Router)
  if (!busId || owner) return
  // A demand to update may have been quicker, and waits for the trip from now on.
  router.refresh()
  if (router.current?.path !== path) void router.push(path, busId)
}
