import type {BusTripDirection} from '#/api/types.generated'
import type {IconShape} from '#/components/Icon'
import {arrowCounterClockwiseIcon} from '#/icons/arrowCounterClockwiseIcon'
import {bellIcon} from '#/icons/bellIcon'
import {busIcon} from '#/icons/busIcon'
import {calendarXIcon} from '#/icons/calendarXIcon'
import {houseIcon} from '#/icons/houseIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import {userMinusIcon} from '#/icons/userMinusIcon'
import {isReturnTrip} from '#/school/transport/records'
import type {KnownTripStatus} from '#/school/transport/studentTripStatus'
import type {TextKey} from '#/shell/texts/Texts'
import {mergeDistinctByKey} from '#/state/mergeDistinctByKey'

/** The driver's actions for one student. */
export type StudentTripAction =
  'notify' | 'board' | 'cancelAbsence' | 'alight' | 'notComing' | 'noShow' | 'atStop' | 'call'

export interface TripStudentRowAction {
  readonly kind: RecordedAction
  readonly icon: IconShape
  readonly label: TextKey
  /** Seldom needed: stands under "More options". */
  readonly inMenu: boolean
}

export const studentActionLooks: {
  readonly [kind in RecordedAction]: {readonly icon: IconShape; readonly label: TextKey}
} = {
  notify: {icon: bellIcon, label: 'Notify'},
  board: {icon: busIcon, label: 'Boarded'},
  cancelAbsence: {icon: arrowCounterClockwiseIcon, label: 'Cancel absence'},
  alight: {icon: houseIcon, label: 'Reached home'},
  notComing: {icon: calendarXIcon, label: 'Mark not coming'},
  noShow: {icon: userMinusIcon, label: 'No-show'},
  atStop: {icon: mapPinIcon, label: 'At the door'},
}

/** The actions that are recorded for a student. */
export type RecordedAction = Exclude<StudentTripAction, 'call'>

type Offer = readonly [buttons: readonly RecordedAction[], menu: readonly RecordedAction[]]

const expected: Offer = [
  ['atStop', 'board'],
  ['noShow', 'notComing'],
]

const toSchool: {readonly [status in KnownTripStatus]: Offer} = {
  // Without a network the bus comes unannounced, so students can also board before the notice.
  NOT_NOTIFIED: [
    ['notify', 'board'],
    ['noShow', 'notComing'],
  ],
  NOTIFIED: expected,
  NOTIFIED_SEEN: expected,
  READY: expected,
  BUS_AT_STOP: [['board', 'noShow'], []],
  // A student who was tapped by mistake would arrive with the others.
  IN_BUS: [[], ['noShow']],
  ARRIVED: [[], []],
  NOT_COMING: [[], ['cancelAbsence']],
  NO_SHOW: [[], ['board']],
}

const home: typeof toSchool = {
  ...toSchool,
  NOT_NOTIFIED: [['board'], ['notComing']],
  NOTIFIED: [['alight'], ['noShow']],
  NOTIFIED_SEEN: [['alight'], ['noShow']],
  IN_BUS: [['alight', 'notify'], ['noShow']],
}

/** The actions for a student with this status. Parents who are told by themselves seldom need a call for it. */
export function tripStudentActions(
  direction: BusTripDirection,
  status: KnownTripStatus,
  notifyInMenu: boolean,
): readonly TripStudentRowAction[] {
  const [buttons, menu] = (isReturnTrip({direction}) ? home : toSchool)[status]
  return [...buttons, ...menu].map(kind => ({
    kind,
    ...studentActionLooks[kind],
    inMenu: menu.includes(kind) || (kind === 'notify' && notifyInMenu),
  }))
}

/** A late notice that the bus is near, or at the door, would mislead parents: it is not sent later. */
export const isLasting = (action: RecordedAction): boolean => action !== 'notify' && action !== 'atStop'

/** Whether the action says that a student gets on, or does not: then the driver turns to the next one. */
export const settlesBoarding = (action: StudentTripAction): boolean =>
  action === 'board' || action === 'noShow' || action === 'notComing'

/** A student's status after a recording; a notice changes none. */
export const statusAfter: {readonly [action in RecordedAction]?: KnownTripStatus} = {
  board: 'IN_BUS',
  alight: 'ARRIVED',
  noShow: 'NO_SHOW',
  notComing: 'NOT_COMING',
  cancelAbsence: 'NOT_NOTIFIED',
}

/** The actions while the school has not answered a recording: the next one, and in the menu those that correct it. */
export function actionsBeforeAnswer(
  direction: BusTripDirection,
  status: KnownTripStatus,
  recorded: RecordedAction,
): readonly TripStudentRowAction[] {
  const next = tripStudentActions(direction, statusAfter[recorded] ?? status, true)
  const others = tripStudentActions(direction, status, true).map(action => ({...action, inMenu: true}))
  return mergeDistinctByKey(next, others, ({kind}) => kind).filter(
    ({kind}) => isLasting(kind) && kind !== recorded,
  )
}

/** A child that got on or off by mistake is hard to correct: these actions wait a moment for an "Undo". */
export const isUndoable = (direction: BusTripDirection, kind: StudentTripAction): boolean =>
  kind === 'board' || (kind === 'alight' && isReturnTrip({direction}))
