import {lifecycle} from '#/platform/lifecycle'
import {BusRepository} from '#/school/transport/BusRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface LiveBusTripListState {
  readonly templateCount: number | undefined
  readonly runningTripCount: number | undefined
}

const period = 12_000
/** In milliseconds: nobody need wait any longer for a number that hardly ever changes. */
const patience = 3000

/** How many trips the school's buses have, and how many of them are under way. */
export class LiveBusTripListCubit extends LoadingHolder<LiveBusTripListState> {
  constructor(private readonly repository = service(BusRepository)) {
    super({templateCount: undefined, runningTripCount: undefined})
  }

  /** Counts again and again until the returned function is called. */
  startAutoRefresh(): () => void {
    const first = this.has('templateCount')
      ? setTimeout(() => this.#countTemplates(), patience)
      : setTimeout(() => this.refresh())
    const timer = setInterval(() => lifecycle.isInForeground && this.#countRunningTrips(), period)
    return () => {
      clearTimeout(first)
      clearInterval(timer)
    }
  }

  /** The trips are counted last: that loads all buses. */
  async refresh(): Promise<void> {
    await this.#countRunningTrips()
    await this.#countTemplates()
  }

  #countTemplates(): Promise<void> {
    return this.load('templateCount', () => this.repository.countTripTemplates())
  }

  async #countRunningTrips(): Promise<void> {
    // On a slow network the next round would overtake every answer.
    if (this.state.loads.runningTripCount?.status === 'loading') return
    await this.load('runningTripCount', () => this.repository.countRunningTrips())
  }
}
