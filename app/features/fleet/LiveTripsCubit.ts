import {pointOrNone} from '#/components/map/mapFeatures'
import type {MapPoint} from '#/platform/map/MapPoint'
import {SchoolSettingsRepository} from '#/school/school-settings/SchoolSettingsRepository'
import {BusRepository} from '#/school/transport/BusRepository'
import type {LiveTripRecord} from '#/school/transport/records'
import {isDriverSession} from '#/session/permissions'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface LiveTripsState {
  readonly trips: readonly LiveTripRecord[]
  readonly school:
    | {readonly place: MapPoint | undefined; readonly speedLimitKmh: number | undefined}
    | undefined
}

/** The running trips. */
export class LiveTripsCubit extends LoadingHolder<LiveTripsState> {
  constructor(
    private readonly repository = service(BusRepository),
    private readonly settings = service(SchoolSettingsRepository),
    private readonly session = service(SessionCubit),
  ) {
    super({trips: [], school: undefined})
  }

  async loadTrips(): Promise<void> {
    if (!this.has('school')) void this.load('school', () => this.#readSchool())
    await this.load('trips', () => this.#listTrips())
  }

  async #listTrips(): Promise<readonly LiveTripRecord[]> {
    if (!isDriverSession(this.session.state)) return this.repository.listLiveTrips()
    const buses = await this.repository.listBusesWithTrips()
    const running = buses.filter(({active_trip}) => active_trip)
    return (await Promise.all(running.map(({id}) => this.repository.listLiveTrips(id)))).flat()
  }

  async #readSchool() {
    const {latitude, longitude, bus_max_speed_kmh} = await this.settings.fetchSchoolSettings()
    return {place: pointOrNone(latitude, longitude), speedLimitKmh: bus_max_speed_kmh ?? undefined}
  }
}
