import {distanceBetween} from '#/components/map/geodesy'
import type {MapPoint} from '#/platform/map/MapPoint'

/** The start and the end of the bus's way. */
export interface RideEnds {
  readonly start: MapPoint
  /** Without it the ride ends at the last student's. */
  readonly end: MapPoint | undefined
}

interface Ride extends RideEnds {
  /** The students' homes in the order of the list; students without one come last. */
  readonly points: readonly (MapPoint | undefined)[]
  readonly goingToSchool: boolean
}

/** Students with the same home, by their indices. */
interface Stop {
  readonly point: MapPoint
  readonly students: number[]
}

/** A node's number: 0 is the start, the stops count from 1, and the end follows; undefined where there is none. */
type Node = number | undefined
type Tour = readonly number[]

/** In metres: a way that is shorter by less is no better. */
const tolerance = 1
const mostRounds = 50

/** A short way from stop to stop, as the indices of the students. Distances are straight lines. */
export function orderStopsAutomatically({points, start, end, goingToSchool}: Ride): readonly number[] {
  const stops = new Map<string, Stop>()
  const unplaced: number[] = []
  for (const [index, point] of points.entries()) {
    if (!point) {
      unplaced.push(index)
      continue
    }
    const place = `${point.latitude.toFixed(5)},${point.longitude.toFixed(5)}`
    const stop = stops.get(place)
    if (stop) stop.students.push(index)
    else stops.set(place, {point, students: [index]})
  }
  const all = [...stops.values()]
  if (all.length < 2) return [...all.flatMap(({students}) => students), ...unplaced]

  const ways = new Ways([start, ...all.map(({point}) => point), ...(end ? [end] : [])], !!end)
  const nearest = ways.improved(ways.buildNearestNeighbourTour())
  const inserted = ways.improved(ways.buildCheapestInsertionTour())
  let tour = ways.lengthOf(inserted) < ways.lengthOf(nearest) - tolerance ? inserted : nearest
  if (end && distanceBetween(start, end) < 1) {
    const cost = (way: Tour) => ways.rideCost(way, node => all[node - 1]!.students.length, goingToSchool)
    const reversed = [...tour].reverse()
    if (cost(reversed) < cost(tour) - tolerance) tour = reversed
  }
  return [...tour.flatMap(node => all[node - 1]!.students), ...unplaced]
}

/** The ways between all stops, in metres. */
class Ways {
  readonly #metres: readonly (readonly number[])[]
  readonly #stops: Tour
  /** The node after the last stop. */
  readonly #end: Node

  constructor(points: readonly MapPoint[], hasEnd: boolean) {
    const metres = points.map(() => points.map(() => 0))
    for (const [one, from] of points.entries()) {
      for (let other = one + 1; other < points.length; other++) {
        metres[one]![other] = metres[other]![one] = distanceBetween(from, points[other]!)
      }
    }
    this.#metres = metres
    this.#end = hasEnd ? points.length - 1 : undefined
    this.#stops = points.slice(1, this.#end).map((_, index) => index + 1)
  }

  /** In metres; 0 after the last stop. */
  #way(from: number, to: Node): number {
    return to === undefined ? 0 : this.#metres[from]![to]!
  }

  #before = (tour: Tour, place: number): number => (place <= 0 ? 0 : tour[place - 1]!)
  #at = (tour: Tour, place: number): Node => (place < tour.length ? tour[place] : this.#end)

  lengthOf(tour: Tour): number {
    return tour.reduce(
      (sum, node, place) => sum + this.#way(node, this.#at(tour, place + 1)),
      this.#way(0, tour[0]),
    )
  }

  /** The sum of all students' ways on the bus. */
  rideCost(tour: Tour, countAt: (node: number) => number, goingToSchool: boolean): number {
    const total = this.lengthOf(tour)
    let driven = 0
    let sum = 0
    for (const [place, node] of tour.entries()) {
      driven += this.#way(this.#before(tour, place), node)
      sum += (goingToSchool ? total - driven : driven) * countAt(node)
    }
    return sum
  }

  buildNearestNeighbourTour(): Tour {
    const tour: number[] = []
    const remaining = [...this.#stops]
    while (remaining.length > 0) {
      const from = tour.at(-1) ?? 0
      const next = remaining.reduce((best, node) =>
        this.#way(from, node) < this.#way(from, best) ? node : best,
      )
      remaining.splice(remaining.indexOf(next), 1)
      tour.push(next)
    }
    return tour
  }

  buildCheapestInsertionTour(): Tour {
    const tour: number[] = []
    const remaining = [...this.#stops]
    while (remaining.length > 0) {
      let best = {cost: Number.POSITIVE_INFINITY, node: 0, place: 0}
      for (const node of remaining) {
        for (let place = 0; place <= tour.length; place++) {
          const before = this.#before(tour, place)
          const after = this.#at(tour, place)
          const cost = this.#way(before, node) + this.#way(node, after) - this.#way(before, after)
          if (cost < best.cost) best = {cost, node, place}
        }
      }
      remaining.splice(remaining.indexOf(best.node), 1)
      tour.splice(best.place, 0, best.node)
    }
    return tour
  }

  improved(tour: Tour): Tour {
    let present = tour
    for (let round = 0; round < mostRounds; round++) {
      const turned = this.#twoOptStep(present) ?? present
      const next = this.#segmentMoveStep(turned) ?? turned
      if (next === present) break
      present = next
    }
    return present
  }

  /** Drives a part of the way backwards. */
  #twoOptStep(tour: Tour): Tour | undefined {
    for (let from = 0; from < tour.length - 1; from++) {
      for (let to = from + 1; to < tour.length; to++) {
        const [before, after] = [this.#before(tour, from), this.#at(tour, to + 1)]
        const [first, last] = [tour[from]!, tour[to]!]
        const present = this.#way(before, first) + this.#way(last, after)
        const turned = this.#way(before, last) + this.#way(first, after)
        if (present - turned > tolerance) {
          return [...tour.slice(0, from), ...tour.slice(from, to + 1).reverse(), ...tour.slice(to + 1)]
        }
      }
    }
    return undefined
  }

  /** Puts up to three stops in a row elsewhere on the way, one way round or the other. */
  #segmentMoveStep(tour: Tour): Tour | undefined {
    for (let count = 1; count <= 3 && count < tour.length; count++) {
      for (let from = 0; from + count <= tour.length; from++) {
        const part = tour.slice(from, from + count)
        const rest = [...tour.slice(0, from), ...tour.slice(from + count)]
        const moved = this.#withInsertedPart(part, rest, from)
        if (moved) return moved
      }
    }
    return undefined
  }

  #withInsertedPart(part: Tour, rest: Tour, from: number): Tour | undefined {
    const [first, last] = [part[0]!, part.at(-1)!]
    const [before, after] = [this.#before(rest, from), this.#at(rest, from)]
    const gain = this.#way(before, first) + this.#way(last, after) - this.#way(before, after)
    for (let place = 0; place <= rest.length; place++) {
      if (place === from) continue
      const [a, b] = [this.#before(rest, place), this.#at(rest, place)]
      for (const [head, tail, nodes] of [
        [first, last, part],
        [last, first, [...part].reverse()],
      ] as const) {
        const cost = this.#way(a, head) + this.#way(tail, b) - this.#way(a, b)
        if (gain - cost > tolerance) return [...rest.slice(0, place), ...nodes, ...rest.slice(place)]
      }
    }
    return undefined
  }
}
