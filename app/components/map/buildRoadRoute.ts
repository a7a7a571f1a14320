import type {RoadRouteRequest} from '#/components/map/RoadRouteRequest'
import type {MapPoint} from '#/platform/map/MapPoint'

export async function fetchLegWithRetry(
  request: RoadRouteRequest,
  from: MapPoint,
  to: MapPoint,
): Promise<readonly MapPoint[]> {
  const leg = await request.fetchLeg(from, to)
  return leg.length > 0 ? leg : request.fetchLeg(from, to)
}

interface RoadRoute {
  readonly path: readonly MapPoint[]
  /** For each waypoint, the place in the path at which it is reached. */
  readonly legEnds: readonly number[]
}

const isSame = (one: MapPoint, other: MapPoint | undefined) =>
  one.latitude === other?.latitude && one.longitude === other.longitude

/** The road through all waypoints. Where none is found it goes straight ahead. */
export async function buildRoadRoute(
  request: RoadRouteRequest,
  waypoints: readonly MapPoint[],
): Promise<RoadRoute> {
  if (waypoints.length < 2) return {path: waypoints, legEnds: waypoints.map((_, index) => index)}
  const ends = waypoints.slice(1).map((to, index) => [waypoints[index]!, to] as const)
  // Side by side: a service that does not answer would else be waited for as often as there are legs.
  const roads = await Promise.all(ends.map(([from, to]) => fetchLegWithRetry(request, from, to)))
  const path = [waypoints[0]!]
  const legEnds = [0]
  for (const [index, [from, to]] of ends.entries()) {
    const road = roads[index]!
    for (const point of road.length > 0 ? road : [from, to]) if (!isSame(point, path.at(-1))) path.push(point)
    legEnds.push(path.length - 1)
  }
  return {path, legEnds}
}
