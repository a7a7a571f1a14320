import type {BusTripDirection} from '#/api/types.generated'
import type {IconShape} from '#/components/Icon'
import {houseIcon} from '#/icons/houseIcon'
import {sunIcon} from '#/icons/sunIcon'
import {isReturnTrip} from '#/school/transport/records'
import type {TextKey} from '#/shell/texts/Texts'

interface DirectionLook {
  readonly icon: IconShape
  readonly color: string
  readonly label: TextKey
}

const toSchool: DirectionLook = {icon: sunIcon, color: '#F5A623', label: 'Morning pickup'}
const home: DirectionLook = {icon: houseIcon, color: '#E65100', label: 'Return trip'}

/** The icon and text by which a ride to school and one home are told apart. */
export const directionLook = (trip: {readonly direction: BusTripDirection}): DirectionLook =>
  isReturnTrip(trip) ? home : toSchool
