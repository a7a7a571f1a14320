import {showAppSnackbar} from '#/components/floating/snackbar'
import type {BusTripCubit} from '#/features/bus-trip/BusTripCubit'
import {showBatteryPromptSheet} from '#/features/bus-trip/showBatteryPromptSheet'
import {showConfirmBusLocationSheet} from '#/features/bus-trip/showConfirmBusLocationSheet'
import {isBatteryExemptionGranted} from '#/platform/battery'
import {notifications} from '#/platform/notifications'
import {runSingleFlight} from '#/state/runSingleFlight'
import type {PageScope} from '#/state/useHolder'

/** Asks the questions before a trip, and begins it; after each question the driver can stop. */
export const startTripAfterLocationConfirm = (page: PageScope, trip: BusTripCubit) =>
  runSingleFlight('trip-start', undefined, async () => {
    const obstacle = await trip.starter.findObstacle(trip.state.busId)
    if (obstacle) return showAppSnackbar(obstacle, 'warning')
    if (!(await isBatteryExemptionGranted()) && !(await showBatteryPromptSheet(page))) return
    // Without this permission the trip goes on all the same, but the phone shows no notification of it.
    await notifications.askPermission()
    const position = await showConfirmBusLocationSheet(page)
    if (position) await trip.startTrip({...position, recordedAt: position.time})
  })
