import {fetchLegWithRetry} from '#/components/map/buildRoadRoute'
import {distanceBetween} from '#/components/map/geodesy'
import {RoadRouteRequest} from '#/components/map/RoadRouteRequest'
import type {MapPoint} from '#/platform/map/MapPoint'
import {StateHolder} from '#/state/StateHolder'

interface RoadLegState {
  /** Empty until the road is known. */
  readonly leg: readonly MapPoint[]
}

interface Ends {
  readonly from: MapPoint
  readonly to: MapPoint
}

const isElsewhere = (point: MapPoint, before: MapPoint | undefined, metres: number) =>
  !before || !(distanceBetween(before, point) <= metres)

/** The road from a moving bus to its next stop. */
export class RoadLegCubit extends StateHolder<RoadLegState> {
  /** The ends of the road that the last answer was about. */
  #known: Ends | undefined
  #asking: Ends | undefined

  constructor(private readonly request = new RoadRouteRequest()) {
    super({leg: []})
  }

  /** Asks for a new road when the goal is another one, or the bus has come some way. */
  async refreshNextLeg(from: MapPoint | undefined, to: MapPoint | undefined): Promise<void> {
    if (!from || !to) {
      this.#asking = undefined
      return this.#forget()
    }
    const isNewGoal = isElsewhere(to, this.#known?.to, 5)
    if (
      this.#asking
        ? !isElsewhere(to, this.#asking.to, 5)
        : !isNewGoal && !isElsewhere(from, this.#known?.from, 75)
    )
      return
    const asking = {from, to}
    this.#asking = asking
    if (isNewGoal) this.#forget()
    const leg = await fetchLegWithRetry(this.request, from, to)
    // Meanwhile the bus may have been sent elsewhere.
    if (this.isClosed || this.#asking !== asking) return
    this.#asking = undefined
    // Kept also where no road was found: else each of the bus's positions would ask for it again.
    this.#known = asking
    if (leg.length > 0) this.emit({leg})
  }

  #forget(): void {
    this.#known = undefined
    if (this.state.leg.length > 0) this.emit({leg: []})
  }
}
