import {bearingBetween, distanceBetween, pointAlong} from '#/components/map/geodesy'
import type {MapPoint} from '#/platform/map/MapPoint'

/** `approaching` is the last stretch before a stop; `holding` at it, until the bus is sent on. */
type SimulationPhase = 'driving' | 'approaching' | 'holding' | 'finished'

export interface SimulationSnapshot {
  readonly phase: SimulationPhase
  readonly position: MapPoint
  /** The number of the stop that the bus approaches, or at which it stands. */
  readonly approachingStop: number | undefined
  readonly heldStop: number | undefined
  /** The part of the whole way, from 0 to 1. */
  readonly progress: number
}

const secondsPerTick = 0.5
/** In metres: so near a stop, the bus approaches it. */
const near = 300
const there = 0.01

/** An imaginary bus that drives along a road with stops. */
export class SimulatedBusRun {
  /** The distance of each point from the road's beginning, in metres. */
  readonly #distances: readonly number[]
  /** The last point of the road that the bus has passed, and the metres since. */
  #segment = 0
  #offset = 0
  #nextStop = 0
  #phase: SimulationPhase = 'driving'

  /** `stops` are the places in `road` of the points at which the bus stops; `speed` is in metres per second. */
  constructor(
    private readonly road: readonly MapPoint[],
    private readonly stops: readonly number[],
    private readonly speed: number,
  ) {
    let length = 0
    this.#distances = road.map((point, index) => {
      const metres = index > 0 ? distanceBetween(road[index - 1]!, point) : 0
      length += Number.isFinite(metres) ? metres : 0
      return length
    })
  }

  /** The number of the stop that comes next, which is also how many have been passed. */
  get nextStop(): number {
    return this.#nextStop
  }

  get isHolding(): boolean {
    return this.#phase === 'holding'
  }

  get #last(): number {
    return this.road.length - 1
  }

  get travelled(): number {
    return this.#distances[this.#segment]! + this.#offset
  }

  get totalLength(): number {
    return this.#distances[this.#last]!
  }

  get remainingToEnd(): number {
    return this.totalLength - this.travelled
  }

  /** Infinite for a stop that does not exist. */
  remainingToStop(stop: number): number {
    const point = this.stops[stop]
    return point === undefined ? Number.POSITIVE_INFINITY : this.#distances[point]! - this.travelled
  }

  get #position(): MapPoint {
    const from = this.road[this.#segment]!
    if (this.#offset <= there || this.#segment === this.#last) return from
    return pointAlong(from, bearingBetween(from, this.road[this.#segment + 1]!), this.#offset)
  }

  get snapshot(): SimulationSnapshot {
    const {totalLength} = this
    return {
      phase: this.#phase,
      position: this.#position,
      approachingStop: this.#phase === 'approaching' ? this.#nextStop : undefined,
      heldStop: this.isHolding ? this.#nextStop : undefined,
      progress: totalLength > 0 ? Math.min(Math.max(this.travelled / totalLength, 0), 1) : 1,
    }
  }

  /** From the bus to its next stop, or to the end of the road. */
  get remainingRoute(): readonly MapPoint[] {
    const end = this.stops[this.#nextStop] ?? this.#last
    if (this.#phase === 'finished' || this.#segment >= end) return []
    return [this.#position, ...this.road.slice(this.#segment + 1, end + 1)]
  }

  /** Half a second passes. */
  tick(): SimulationSnapshot {
    if (this.#phase === 'driving' || this.#phase === 'approaching') this.advance(this.speed * secondsPerTick)
    return this.snapshot
  }

  /** Drives so many metres, but never past a stop. */
  advance(metres: number): void {
    let left = metres
    for (;;) {
      const gap = this.remainingToStop(this.#nextStop)
      if (gap <= there) {
        this.#arriveAt(this.stops[this.#nextStop]!, 'holding')
        return
      }
      if (left <= 0) break
      const step = Math.min(left, gap)
      this.#move(step)
      left -= step
      const hasStopAtEnd = this.stops[this.#nextStop] === this.#last
      if (this.#segment === this.#last && !hasStopAtEnd) {
        this.#arriveAt(this.#last, 'finished')
        return
      }
    }
    this.#phase = this.remainingToStop(this.#nextStop) <= near ? 'approaching' : 'driving'
  }

  #move(metres: number): void {
    let left = metres
    while (left > 0 && this.#segment < this.#last) {
      const rest = this.#distances[this.#segment + 1]! - this.travelled
      if (left < rest) {
        this.#offset += left
        return
      }
      this.#segment++
      this.#offset = 0
      left -= rest
    }
  }

  #arriveAt(point: number, phase: SimulationPhase): void {
    this.#segment = point
    this.#offset = 0
    this.#phase = phase
  }

  /** Sends the bus on from the stop at which it stands. */
  releaseHold(): void {
    if (!this.isHolding) return
    this.#nextStop++
    this.#phase = 'driving'
  }

  /** Has the bus pass its next stop. */
  skipNextStop(): void {
    const isMoving = this.#phase === 'driving' || this.#phase === 'approaching'
    if (isMoving && this.#nextStop < this.stops.length) this.#nextStop++
  }
}
