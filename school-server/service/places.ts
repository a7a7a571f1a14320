import type {School} from './School'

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
