import type {IconShape} from '#/components/Icon'
import type {TripStudentEventRecord} from '#/features/transport/records'
import {bellRingingIcon} from '#/icons/bellRingingIcon'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {houseIcon} from '#/icons/houseIcon'
import {navigationArrowIcon} from '#/icons/navigationArrowIcon'
import {signInIcon} from '#/icons/signInIcon'
import {signOutIcon} from '#/icons/signOutIcon'
import {userMinusIcon} from '#/icons/userMinusIcon'
import {xCircleIcon} from '#/icons/xCircleIcon'
import type {TextKey} from '#/shell/texts/Texts'
import type {Colors} from '#/shell/theme/colors'

interface TripEventLook {
  readonly label: TextKey
  readonly color: string
  readonly icon: IconShape
}

/** What can happen to a student on a trip. Undefined for what this program does not know. */
export function tripEventLook(
  {event_type}: TripStudentEventRecord,
  {brand, amber, indigo, error}: Colors,
): TripEventLook | undefined {
  const looks: {readonly [kind: string]: TripEventLook} = {
    BOARDED: {label: 'Boarded', color: brand, icon: signInIcon},
    ALIGHTED: {label: 'Got off the bus event', color: brand, icon: signOutIcon},
    READY: {label: 'Ready for pickup event', color: indigo, icon: checkCircleIcon},
    NEAR_HOME: {label: 'Bus approached home', color: amber, icon: navigationArrowIcon},
    MANUAL_NOTIFY: {label: 'Parents notified event', color: amber, icon: bellRingingIcon},
    BUS_AT_STOP: {label: 'Bus was at the door', color: '#FF5722', icon: houseIcon},
    NOT_COMING: {label: 'Mark not coming', color: error, icon: xCircleIcon},
    NO_SHOW: {label: 'No-show', color: error, icon: userMinusIcon},
  }
  return looks[event_type]
}
