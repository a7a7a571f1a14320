import type {BusTripDirection} from '#/api/types.generated'
import {type RecordedAction, statusAfter} from '#/features/bus-trip/tripStudentActions'
import type {MapPoint} from '#/platform/map/MapPoint'
import {
  inStopOrder,
  isReturnTrip,
  personFullName,
  pointForDirection,
  type StudentLocation,
  type TripManifestEntry,
} from '#/school/transport/records'
import {type KnownTripStatus, knownTripStatus} from '#/school/transport/studentTripStatus'

/** A running trip's stop for one student. */
export interface RouteStop {
  readonly studentUserId: string
  /** Never empty. */
  readonly name: string
  readonly status: KnownTripStatus
  /** On the way home: has got on, and not off, so he may still sit in the bus when the trip ends. */
  readonly isAboard: boolean
  readonly stopOrder: number | undefined
  readonly etaSeconds: number | undefined
  readonly point: MapPoint | undefined
  readonly location: StudentLocation | undefined
  /** The parents have asked for another place. */
  readonly isLocationReviewPending: boolean
}

/** The students of a trip in the order of their stops; those without a place in it come last. */
export const buildRouteStops = (
  direction: BusTripDirection,
  manifest: readonly TripManifestEntry[],
): readonly RouteStop[] => inStopOrder(manifest).map(entry => readStop(direction, entry))

function readStop(direction: BusTripDirection, entry: TripManifestEntry): RouteStop {
  const {bus_student: place, student, stop_order, eta_seconds} = entry
  // A "not coming" may arrive too late: a student who has got on sits in the bus all the same.
  const isAboard = isReturnTrip({direction}) && !!entry.boarded_at && !entry.alighted_at
  const status = isAboard && entry.status === 'NOT_COMING' ? 'IN_BUS' : entry.status
  const location = place?.student_profile ?? undefined
  return {
    studentUserId: student?.id ?? place?.student_user_id ?? '',
    name: personFullName(student ?? place?.student),
    status: knownTripStatus(status),
    isAboard,
    stopOrder: stop_order ?? undefined,
    etaSeconds: eta_seconds ?? undefined,
    point: place ? pointForDirection(place, direction) : undefined,
    location,
    isLocationReviewPending: location?.location_review_pending ?? false,
  }
}

/**
 * The stops with the driver's recordings that still wait for a network: he goes on to the next student all the same.
 */
export const asRecorded = (
  route: readonly RouteStop[],
  unsent: ReadonlyMap<string, RecordedAction>,
): readonly RouteStop[] =>
  route.map(stop => {
    const action = unsent.get(stop.studentUserId)
    return {...stop, status: (action && statusAfter[action]) ?? stop.status}
  })

const done: readonly KnownTripStatus[] = ['IN_BUS', 'ARRIVED', 'NO_SHOW', 'NOT_COMING']
const aboard: readonly KnownTripStatus[] = ['IN_BUS', 'NOTIFIED', 'NOTIFIED_SEEN']

/** Whether the bus still has to come to a student's home. */
export const isPendingStop = (direction: BusTripDirection, status: KnownTripStatus): boolean =>
  isReturnTrip({direction}) ? aboard.includes(status) : !done.includes(status)

export const nextPendingStop = (direction: BusTripDirection, route: readonly RouteStop[]) =>
  route.find((stop): stop is RouteStop & {readonly point: MapPoint} =>
    Boolean(stop.point && isPendingStop(direction, stop.status)),
  )

export const nextPendingStopPoint = (
  direction: BusTripDirection,
  route: readonly RouteStop[],
): MapPoint | undefined => nextPendingStop(direction, route)?.point

/** Students without a home on the map come last. */
const nextStop = (direction: BusTripDirection, route: readonly RouteStop[]): RouteStop | undefined =>
  nextPendingStop(direction, route) ?? route.find(({status}) => isPendingStop(direction, status))

/** The next student to get on: on the way home all do so at the school. */
export const nextToBoard = (direction: BusTripDirection, route: readonly RouteStop[]) =>
  isReturnTrip({direction}) ? route.find(({status}) => status === 'NOT_NOTIFIED') : nextStop(direction, route)

/** The next student for whom the driver has to record something. */
export const nextToRecord = (direction: BusTripDirection, route: readonly RouteStop[]) =>
  nextToBoard(direction, route) ?? nextStop(direction, route)

/**
 * The students without a final status if the trip ended now: on the way to school those aboard arrive with the bus, on
 * the way home they may still sit in it.
 */
export function leftOpen(direction: BusTripDirection, route: readonly RouteStop[]) {
  const isOnBus = ({status, isAboard}: RouteStop) =>
    isReturnTrip({direction}) && (aboard.includes(status) || (isAboard && status !== 'ARRIVED'))
  return {
    onBus: route.filter(isOnBus),
    notRecorded: route.filter(stop => !isOnBus(stop) && !done.includes(stop.status)),
  }
}
