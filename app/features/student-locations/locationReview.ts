import type {LocationReviewOutcome} from '#/api/types.generated'
import {pointOrNone} from '#/components/map/mapFeatures'
import type {MapPoint} from '#/platform/map/MapPoint'
import {returnPointOf, type StudentLocation} from '#/school/transport/records'
import type {TextKey} from '#/shell/texts/Texts'

/** A student whose home location is reviewed. */
export interface HomeLocationReview {
  readonly studentUserId: string
  readonly name: string
  readonly location: StudentLocation
  /** Called once a decision has been saved. */
  readonly onReviewed?: (() => void) | undefined
}

export interface LocationDecision {
  readonly home: MapPoint
  readonly returnPoint: MapPoint | undefined
  readonly outcome: LocationReviewOutcome
}

/** Parents may suggest another home, another place for the way home, or both. */
export function suggestionOf(location: StudentLocation) {
  const home = pointOrNone(location.parent_home_latitude, location.parent_home_longitude)
  const returnPoint = pointOrNone(location.parent_return_latitude, location.parent_return_longitude)
  const label: TextKey = home || !returnPoint ? 'Parent suggestion' : 'Parent suggestion for the return trip'
  return {home, returnPoint, shown: home ?? returnPoint, label}
}

export const homeOf = (location: StudentLocation): MapPoint | undefined =>
  pointOrNone(location.home_latitude, location.home_longitude)

/** Each suggested point takes its own place. Without any home there is nothing to approve. */
export function approve(location: StudentLocation): LocationDecision | undefined {
  const suggestion = suggestionOf(location)
  const home = suggestion.home ?? homeOf(location)
  return home && {home, returnPoint: suggestion.returnPoint ?? returnPointOf(location), outcome: 'APPROVED'}
}

export function ignore(location: StudentLocation): LocationDecision | undefined {
  const home = homeOf(location)
  return home && {home, returnPoint: returnPointOf(location), outcome: 'KEPT'}
}

/** A point that staff have chosen replaces the suggested one: the home, unless only the other was suggested. */
export function adjust(location: StudentLocation, point: MapPoint): LocationDecision {
  const home = homeOf(location)
  const suggestion = suggestionOf(location)
  if (home && !suggestion.home && suggestion.returnPoint)
    return {home, returnPoint: point, outcome: 'ADJUSTED'}
  // Where both were suggested, the other one is approved as it is.
  const returnPoint = (suggestion.home && suggestion.returnPoint) ?? returnPointOf(location)
  return {home: point, returnPoint, outcome: 'ADJUSTED'}
}
