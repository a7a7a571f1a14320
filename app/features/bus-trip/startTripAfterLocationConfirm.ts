import {showAppSnackbar} from '#/components/floating/snackbar'
import type {BusTripCubit} from '#/features/bus-trip/BusTripCubit'
import {showBatteryPromptSheet} from '#/features/bus-trip/showBatteryPromptSheet'
import {showConfirmBusLocationSheet} from '#/features/bus-trip/showConfirmBusLocationSheet'
import {isBatteryExemptionGranted} from '#/platform/battery'
import {notifications} from '#/platform/notifications'
import {runSingleFlight} from '#/state/runSingleFlight'
import type {PageScope} from '#/state/useHolder'

/** Asks what has to be known before a trip begins, and begins it; each question can end it. */
export const startTripAfterLocationConfirm = (page: PageScope, trip: BusTripCubit) =>
  runSingleFlight('trip-start', undefined, async () => {
    const obstacle = await trip.starter.findObstacle(trip.state.busId)
    if (obstacle) return showAppSnackbar(obstacle, 'warning')
    if (!(await isBatteryExemptionGranted()) && !(await showBatteryPromptSheet(page))) return
    // The trip goes on without them, but the phone shows nothing of it then.
    await notifications.askPermission()
    const position = await showConfirmBusLocationSheet(page)
    if (position) await trip.startTrip({...position, recordedAt: position.time})
  })
