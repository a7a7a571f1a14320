import type {BusTripDirection} from '#/api/types.generated'
import {isReturnTrip} from '#/school/transport/records'
import type {TextKey} from '#/shell/texts/Texts'

interface RunningTripLook {
  readonly label: TextKey
  readonly color: string
}

/** The text and icon for the direction of a running trip. */
export const runningTripLook = (trip: {readonly direction: BusTripDirection}): RunningTripLook =>
  isReturnTrip(trip)
    ? {label: 'On trip — return', color: '#1AABAA'}
    : {label: 'On trip — pickup', color: '#43A047'}
