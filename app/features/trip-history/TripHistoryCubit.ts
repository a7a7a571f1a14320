/*
 * Keeps the trips of one query as pages in a single state part, trips, which starts empty and
 * which loadPages fills from the repository.
 */
import {BusRepository, type TripsOf} from '#/school/transport/BusRepository'
import type {BusTripRecord} from '#/school/transport/records'
import {service} from '#/shell/service'
import type {ListPage} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface TripHistoryState {
  readonly trips: ListPage<BusTripRecord>
}

/** The past and running trips of a bus, or of one template. */
export class TripHistoryCubit extends LoadingHolder<TripHistoryState> {
  constructor(private readonly repository = service(BusRepository)) {
    super({trips: {items: [], total: 0}})
  }

  loadTrips(of: TripsOf) {
    // The arguments of the page go on unchanged, straight after the query.
    return this.loadPages('trips', (...page) => this.repository.listTripHistory(of, ...page))
  }
}
