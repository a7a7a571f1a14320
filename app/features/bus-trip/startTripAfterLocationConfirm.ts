import type {BusTripCubit} from '#/features/bus-trip/BusTripCubit'
import {showBatteryPromptSheet} from '#/features/bus-trip/showBatteryPromptSheet'
import {showConfirmBusLocationSheet} from '#/features/bus-trip/showConfirmBusLocationSheet'
import {isBatteryExemptionGranted} from '#/platform/battery'
import {runSingleFlight} from '#/state/runSingleFlight'
import type {PageScope} from '#/state/useHolder'

/** Asks what has to be known before a trip begins, and begins it; each question can end it. */
export const startTripAfterLocationConfirm = (page: PageScope, trip: BusTripCubit) =>
  runSingleFlight('trip-start', undefined, async () => {
    if (!(await isBatteryExemptionGranted()) && !(await showBatteryPromptSheet(page))) return
    const position = await showConfirmBusLocationSheet(page)
    if (position) await trip.startTrip({...position, recordedAt: position.time})
  })
