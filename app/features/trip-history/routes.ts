/*
 * Declares the two trip history routes, what each may be given, and how that is read. Screens and
 * the repository are imported on demand, so that this table doesn't pull them in by itself.
 */
import type {TripsOf} from '#/school/transport/BusRepository'
import type {BusTripRecord} from '#/school/transport/records'
import {route} from '#/shell/router/Route'
import {type Ids, recordIn, textIn} from '#/shell/router/readExtra'
import {service} from '#/shell/service'

/**
 * The subtitle travels beside the query's own fields, and the screen takes it out before loading.
 */
interface TripHistoryArgs extends TripsOf {
  /** The name of the bus or template. */
  readonly subtitle?: string
}

interface TripTimelineArgs {
  readonly trip: BusTripRecord
  readonly title?: string | undefined
}

declare module '#/shell/router/Pages' {
  interface Pages {
    /** A text by itself is the bus's id. */
    '/supervisor/transport-trip/history': string | TripHistoryArgs | undefined
    '/supervisor/transport-trip/timeline': TripTimelineArgs
  }
}

async function findTrip({tripId}: Ids) {
  const {BusRepository} = await import('#/school/transport/BusRepository')
  // Gives the same shape as TripTimelineArgs, but without a title, so the screen falls back to its
  // default one.
  return {trip: await service(BusRepository).getTrip(tripId!)}
}

export const routes = [
  route({
    path: '/supervisor/transport-trip/history',
    screen: async () => (await import('#/features/trip-history/TripHistoryScreen')).TripHistoryScreen,
    // Text is tried first, as a bare id; only then is the extra read as a record.
    read: extra => textIn(extra) ?? recordIn(extra),
    again: 'ids',
  }),
  route({
    path: '/supervisor/transport-trip/timeline',
    screen: async () => (await import('#/features/trip-history/TripTimelineScreen')).TripTimelineScreen,
    read: extra => {
      const given = recordIn<TripTimelineArgs>(extra)
      // The timeline can't load without an id, so arguments that lack one count as none.
      return given?.trip?.id ? given : undefined
    },
    without: '/supervisor/buses',
    again: findTrip,
  }),
]
