/*
 * Ties each known event type to a label, an icon and a colour. The looks table is the single
 * source: the KnownTripEvent type and the isKnownTripEvent check both derive from its keys, so a
 * new entry there is enough to let a new type through. Raw events must pass the check before
 * tripEventLook may be asked about them.
 */
import type {IconShape} from '#/components/Icon'
import {bellRingingIcon} from '#/icons/bellRingingIcon'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {houseIcon} from '#/icons/houseIcon'
import {navigationArrowIcon} from '#/icons/navigationArrowIcon'
import {signInIcon} from '#/icons/signInIcon'
import {signOutIcon} from '#/icons/signOutIcon'
import {userMinusIcon} from '#/icons/userMinusIcon'
import {xCircleIcon} from '#/icons/xCircleIcon'
import type {TripStudentEventRecord} from '#/school/transport/records'
import type {TextKey} from '#/shell/texts/Texts'
import type {AppPalette} from '#/shell/theme/AppPalette'

interface TripEventLook {
  readonly label: TextKey
  readonly icon: IconShape
  /**
   * A function of the palette, so that the table can stand outside any component and still follow
   * the current theme.
   */
  readonly color: (colors: AppPalette) => string
}

/**
 * satisfies checks each entry but keeps the exact keys; a plain type annotation would widen them
 * to string, and KnownTripEvent would then accept any type.
 */
const looks = {
  BOARDED: {label: 'Boarded', icon: signInIcon, color: ({brand}) => brand},
  ALIGHTED: {label: 'Got off the bus event', icon: signOutIcon, color: ({brand}) => brand},
  READY: {label: 'Ready for pickup event', icon: checkCircleIcon, color: ({indigo}) => indigo},
  NEAR_HOME: {label: 'Bus approached home', icon: navigationArrowIcon, color: ({amber}) => amber},
  MANUAL_NOTIFY: {label: 'Parents notified event', icon: bellRingingIcon, color: ({amber}) => amber},
  BUS_AT_STOP: {label: 'Bus was at the door', icon: houseIcon, color: () => '#FF5722'},
  NOT_COMING: {label: 'tripEvent.notComing', icon: xCircleIcon, color: ({error}) => error},
  NO_SHOW: {label: 'No-show', icon: userMinusIcon, color: ({error}) => error},
} satisfies {readonly [kind: string]: TripEventLook}

/** An event of a student on a trip, of a type that this program knows. */
export interface KnownTripEvent extends TripStudentEventRecord {
  readonly event_type: keyof typeof looks
}

export const isKnownTripEvent = (event: TripStudentEventRecord): event is KnownTripEvent =>
  event.event_type in looks

/**
 * Needs no fallback, because the parameter's type admits only keys of the table.
 */
export const tripEventLook = ({event_type}: KnownTripEvent): TripEventLook => looks[event_type]
