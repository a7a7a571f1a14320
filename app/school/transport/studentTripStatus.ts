import type {BusTripDirection} from '#/api/types.generated'
import {isReturnTrip, type StudentTripStatus} from '#/school/transport/records'
import type {TextKey} from '#/shell/texts/Texts'
import {type AppPalette, themes} from '#/shell/theme/AppPalette'

interface Look {
  readonly toSchool: TextKey
  readonly home: TextKey
  readonly color: (colors: AppPalette) => string
}

const onItsWay = () => '#F5A623'
const atDoor = () => '#FF5722'
const settled = () => '#1AABAA'
const absent = ({mutedText}: AppPalette) => mutedText

const looks = {
  NOT_NOTIFIED: {toSchool: 'Not notified yet', home: 'Not boarded yet', color: colors => colors.unselected},
  NOTIFIED: {toSchool: 'Notified', home: 'Near home', color: onItsWay},
  NOTIFIED_SEEN: {toSchool: 'Family saw the alert', home: 'Family saw the alert', color: onItsWay},
  READY: {toSchool: 'Ready at home', home: 'Ready at home', color: colors => colors.brand},
  BUS_AT_STOP: {toSchool: 'Bus at the home', home: 'Bus at the home', color: atDoor},
  IN_BUS: {toSchool: 'On the bus', home: 'On the bus', color: settled},
  ARRIVED: {toSchool: 'Arrived at school', home: 'Arrived home', color: settled},
  NOT_COMING: {toSchool: 'Not coming', home: 'Not returning by bus', color: absent},
  NO_SHOW: {toSchool: 'Did not show up', home: 'Did not show up', color: absent},
} satisfies {readonly [status: string]: Look}

export type KnownTripStatus = keyof typeof looks

/** An unknown status counts as not yet notified. */
export const knownTripStatus = (status: StudentTripStatus): KnownTripStatus =>
  status in looks ? (status as KnownTripStatus) : 'NOT_NOTIFIED'

export function studentTripStatusLabel(direction: BusTripDirection, status: StudentTripStatus): TextKey {
  const {toSchool, home} = looks[knownTripStatus(status)]
  return isReturnTrip({direction}) ? home : toSchool
}

export const tripStudentStatusColor = (status: StudentTripStatus, colors: AppPalette): string =>
  looks[knownTripStatus(status)].color(colors)

/** For the map, which looks the same in both themes. */
export const tripStatusMapColor = (status: StudentTripStatus): string =>
  tripStudentStatusColor(status, themes.light)

export const tripStatusMapColors = (Object.keys(looks) as KnownTripStatus[]).map(tripStatusMapColor)
