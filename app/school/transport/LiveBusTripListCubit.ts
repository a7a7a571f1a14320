import {lifecycle} from '#/platform/lifecycle'
import {BusRepository} from '#/school/transport/BusRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface LiveBusTripListState {
  readonly templateCount: number | undefined
  readonly runningTripCount: number | undefined
}

const period = 12_000

/** How many trips the school's buses have, and how many of them are under way. */
export class LiveBusTripListCubit extends LoadingHolder<LiveBusTripListState> {
  constructor(private readonly repository = service(BusRepository)) {
    super({templateCount: undefined, runningTripCount: undefined})
  }

  /** Counts until the returned function is called. */
  startAutoRefresh(): () => void {
    if (!this.state.loads.runningTripCount) void this.refresh()
    const timer = setInterval(() => lifecycle.isInForeground && this.#countRunningTrips(), period)
    return () => clearInterval(timer)
  }

  async refresh(): Promise<void> {
    await Promise.all([
      this.load('templateCount', () => this.repository.countTripTemplates()),
      this.#countRunningTrips(),
    ])
  }

  async #countRunningTrips(): Promise<void> {
    // On a slow network the next round would overtake every answer.
    if (this.state.loads.runningTripCount?.status === 'loading') return
    await this.load('runningTripCount', () => this.repository.countRunningTrips())
  }
}
