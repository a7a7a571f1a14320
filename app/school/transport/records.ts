import type {BusTripDirection} from '#/api/types.generated'
import {isolatedText} from '#/components/format/isolatedText'
import {pointOrNone} from '#/components/map/mapFeatures'
import type {MapPoint} from '#/platform/map/MapPoint'
import type {StudentLocationFields} from '#/school/students/fragments.generated'
import type {
  BusDetailFields,
  BusManifestItemFields,
  BusStudentFields,
  BusStudentTripEventDetailFields,
  BusStudentTripEventFields,
  BusTripFields,
  BusTripOverspeedFields,
  BusTripTemplateFields,
  LiveBusTripFields,
} from '#/school/transport/fragments.generated'
import type {BusTripGet, BusTripStudentContacts} from '#/school/transport/operations.generated'
import {fullNameOf} from '#/session/fullNameOf'

/** The server's records, under the names by which the screens know them. */
export type BusRecord = BusDetailFields
export type TripTemplateRecord = BusTripTemplateFields
export type BusStudent = BusStudentFields
export type StudentLocation = StudentLocationFields
export type BusTripRecord = BusTripFields
/** A trip under way, with its bus; who started it is not always known. */
export type LiveTripRecord = Omit<LiveBusTripFields, 'started_by'> &
  Partial<Pick<LiveBusTripFields, 'started_by'>>
/** A student who has been deleted is not always known. */
export type TripStudentEventRecord = BusStudentTripEventFields &
  Partial<Pick<BusStudentTripEventDetailFields, 'student'>>
/** A trip with all that happened on it. */
export type BusTripStory = Omit<BusTripGet, 'events'> & {readonly events: readonly TripStudentEventRecord[]}
export type TripOverspeedRecord = BusTripOverspeedFields
/** One student of a running trip, with his status. */
export type TripManifestEntry = BusManifestItemFields
export type BusTripStudentContact = BusTripStudentContacts

/** A student's status on a running trip. An unknown one counts as not yet notified. */
export type StudentTripStatus = TripManifestEntry['status']

/** The bus's name and its plate. */
export const busLabel = ({name, plate_number}: Pick<BusRecord, 'name' | 'plate_number'>): string =>
  [name, plate_number && isolatedText(plate_number)].filter(Boolean).join(' · ')

/** `28/30`: how many students ride, and on how many seats, where the school has said that. */
export const occupancyText = (
  {students_count}: Pick<TripTemplateRecord, 'students_count'>,
  {capacity}: Pick<BusRecord, 'capacity'>,
): string => isolatedText([students_count, capacity].filter(count => count !== null).join('/'))

/** `07:30`; undefined for a trip that sets off at no fixed time. */
export const startTimeOf = ({scheduled_start_time: time}: TripTemplateRecord): string | undefined =>
  time ? isolatedText(time.slice(0, 5)) : undefined

/** A trip in an unknown direction counts as one to school. */
export const isReturnTrip = ({direction}: {readonly direction: BusTripDirection}): boolean =>
  direction === 'RETURN_FROM_SCHOOL'

/** Where the bus picks a student up or brings him: the return point counts only on the way home. */
export function pointForDirection(
  {student_profile: location, home_latitude, home_longitude}: BusStudent,
  direction: BusTripDirection,
): MapPoint | undefined {
  const ownReturn = isReturnTrip({direction}) ? returnPointOf(location) : undefined
  return (
    ownReturn ??
    pointOrNone(location?.home_latitude, location?.home_longitude) ??
    pointOrNone(home_latitude, home_longitude)
  )
}

/** Only for a student whom the bus does not bring home. */
export const returnPointOf = (location: StudentLocation | null): MapPoint | undefined =>
  pointOrNone(location?.return_latitude, location?.return_longitude)

/** In the order in which the bus stops for them; students without a stop come last. */
export const inStopOrder = <Rider extends {readonly stop_order: number | null}>(
  riders: readonly Rider[],
): readonly Rider[] => {
  const last = 2 ** 30
  return [...riders].sort((one, other) => (one.stop_order ?? last) - (other.stop_order ?? last))
}

/** Never empty. */
export const personFullName = (person: Parameters<typeof fullNameOf>[0] | null | undefined): string =>
  (person && fullNameOf(person)) || '—'
