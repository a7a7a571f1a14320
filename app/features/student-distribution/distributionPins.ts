import type {FeatureCollection} from 'geojson'
import {featureCollection, pointFeature, pointOrNone} from '#/components/map/mapFeatures'
import type {DistributionStudent} from '#/features/student-distribution/tripMemberships'

/** Students on the chosen trip, on another one, or on none. */
type DistributionPinGroup = 'focused' | 'other' | 'unassigned'

/** The same in both themes, like the map. */
export const pinGroupColors: {readonly [group in DistributionPinGroup]: string} = {
  focused: '#1AABAA',
  other: '#6366F1',
  unassigned: '#D81B60',
}

/** `members` are the students of the chosen trip, once they are loaded. */
export function pinGroupOf(
  {user_id, tripTemplateIds, busEnrollments}: DistributionStudent,
  members: ReadonlySet<string> | undefined,
): DistributionPinGroup {
  if (members?.has(user_id)) return 'focused'
  return tripTemplateIds.size > 0 || busEnrollments.length > 0 ? 'other' : 'unassigned'
}

export const studentHomePointOf = ({home_latitude, home_longitude}: DistributionStudent) =>
  pointOrNone(home_latitude, home_longitude)

/** Names a place to within a metre; undefined without a home. */
function spotOf(student: DistributionStudent): string | undefined {
  const point = studentHomePointOf(student)
  return point && `${point.latitude.toFixed(5)},${point.longitude.toFixed(5)}`
}

/** All students who live at the homes of these, in their order. */
export function studentsAtSpotsOf(
  userIds: readonly string[],
  students: ReadonlyMap<string, DistributionStudent>,
): readonly DistributionStudent[] {
  const spots = new Set(
    userIds.flatMap(id => students.get(id) ?? []).flatMap(student => spotOf(student) ?? []),
  )
  return [...students.values()].filter(student => spots.has(spotOf(student) ?? ''))
}

export function buildDistributionPins(
  students: ReadonlyMap<string, DistributionStudent>,
  members: ReadonlySet<string> | undefined,
): FeatureCollection {
  const counts = new Map<string, number>()
  for (const student of students.values()) {
    const spot = spotOf(student)
    if (spot) counts.set(spot, (counts.get(spot) ?? 0) + 1)
  }
  return featureCollection(
    [...students.values()].flatMap(student => {
      const point = studentHomePointOf(student)
      const spot = spotOf(student)
      if (!point || !spot) return []
      const count = counts.get(spot) ?? 0
      // The first student at a spot has the number of all.
      counts.delete(spot)
      const bucket = pinGroupOf(student, members)
      return pointFeature(point, {
        user_id: student.user_id,
        stack_label: count > 1 ? `×${count}` : '',
        bucket,
        color: pinGroupColors[bucket],
        stroke: student.location_review_pending ? '#F5A623' : '#FFFFFF',
      })
    }),
  )
}
