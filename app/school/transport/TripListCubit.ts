/*
 * Loads the buses with their trips, turns them into overview rows and keeps them beside the
 * school's speed limit. The two are loaded apart, each under its own key of the state.
 */
import {SchoolSettingsRepository} from '#/school/school-settings/SchoolSettingsRepository'
import {BusRepository} from '#/school/transport/BusRepository'
import {type BusOverviewRow, buildBusOverviewRows} from '#/school/transport/busOverviewRows'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface TripListState {
  readonly rows: readonly BusOverviewRow[]
  /** How fast the school's buses may be. */
  readonly speedLimitKmh: number | undefined
}

/** The rides of all buses. */
export class TripListCubit extends LoadingHolder<TripListState> {
  constructor(
    private readonly repository = service(BusRepository),
    private readonly settings = service(SchoolSettingsRepository),
  ) {
    super({rows: [], speedLimitKmh: undefined})
  }

  async loadTrips(): Promise<void> {
    // The limit is not awaited, so the rows need not wait for it. Once it is there, later loads of
    // the trips don't ask for it again.
    if (!this.has('speedLimitKmh')) void this.#loadSpeedLimit()
    await this.load('rows', async () => buildBusOverviewRows(await this.repository.listBusesWithTrips()))
  }

  #loadSpeedLimit() {
    // The server's null becomes undefined, the one value the state has for an unknown limit.
    const read = async () => (await this.settings.fetchSchoolSettings()).bus_max_speed_kmh ?? undefined
    return this.load('speedLimitKmh', read)
  }
}
