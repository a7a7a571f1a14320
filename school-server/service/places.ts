import type {School} from './School'
import type {BusStudent, BusTripDirection} from './schema.generated'

/** In degrees. */
export interface Place {
  readonly latitude: number
  readonly longitude: number
}

export const placeFrom = (latitude?: number | null, longitude?: number | null): Place | undefined =>
  typeof latitude === 'number' && typeof longitude === 'number' ? {latitude, longitude} : undefined

/** In kilometres. A city is small enough to be flat. */
export const distance = (from: Place, to: Place) =>
  Math.hypot((to.latitude - from.latitude) * 111, (to.longitude - from.longitude) * 93)

export const placeOfSchool = ({settings}: School) => placeFrom(settings.latitude, settings.longitude)

/** The student's stop on a ride. After school, some students are brought elsewhere than home. */
export function stopOf(
  {student_profile: student, home_latitude, home_longitude}: BusStudent,
  direction: BusTripDirection,
): Place | undefined {
  const elsewhere =
    direction === 'RETURN_FROM_SCHOOL'
      ? placeFrom(student?.return_latitude, student?.return_longitude)
      : undefined
  return (
    elsewhere ??
    placeFrom(student?.home_latitude, student?.home_longitude) ??
    placeFrom(home_latitude, home_longitude)
  )
}
