/*
 * Loads one trip's events and its path side by side into two state parts, trip and path. The path
 * is thinned according to the trip's length.
 */
import {isKnownTripEvent, type KnownTripEvent} from '#/features/trip-history/tripEventLook'
import type {MapPoint} from '#/platform/map/MapPoint'
import {BusRepository} from '#/school/transport/BusRepository'
import type {BusTripRecord, BusTripStory} from '#/school/transport/records'
import {schoolNow} from '#/session/schoolNow'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

export interface TripToTell extends BusTripStory {
  readonly events: readonly KnownTripEvent[]
}

interface TripTimelineState {
  readonly trip: TripToTell | undefined
  /** The bus's way, from the start to the end. */
  readonly path: readonly MapPoint[]
}

/** The events of one trip, and its way. */
export class TripTimelineCubit extends LoadingHolder<TripTimelineState> {
  constructor(private readonly repository = service(BusRepository)) {
    super({trip: undefined, path: []})
  }

  async loadTimeline(trip: BusTripRecord): Promise<void> {
    // Neither request waits for the other: the sampling needs only the record passed in, not the
    // fetched story.
    await Promise.all([
      this.load('trip', async () => {
        const story = await this.repository.getTrip(trip.id)
        // Events of unknown types end here, so that tripEventLook finds a look for each one left.
        return {...story, events: story.events.filter(isKnownTripEvent)}
      }),
      this.load('path', () => this.repository.listTripLocations(trip.id, tripPathSampleSeconds(trip))),
    ])
  }
}

/** A trip of any length comes as about 80 points. */
function tripPathSampleSeconds({started_at, ended_at, last_location_at}: BusTripRecord): number {
  const end = Date.parse(ended_at ?? last_location_at ?? '') || schoolNow()
  // An unreadable start gives NaN, which becomes an hour; the least is a minute.
  const seconds = Math.max(60, Math.floor((end - Date.parse(started_at)) / 1000) || 3600)
  // Two hours give 7200 / 80 = 90 seconds between points. Trips under 20 minutes stay at 15
  // seconds.
  return Math.min(600, Math.max(15, Math.ceil(seconds / 80)))
}
