import {route} from '#/shell/router/Route'
import {recordIn, textIn} from '#/shell/router/readExtra'

/** A bus, or else one of its trips that is or was running. */
export interface TripToOpen {
  readonly busId?: string | undefined
  readonly tripId?: string | undefined
  /** The trip that is chosen at first; with `only` set to "true" no other one is offered. */
  readonly templateId?: string | undefined
  readonly only?: string | undefined
}

declare module '#/shell/router/Pages' {
  interface Pages {
    /** A text by itself is the bus's id. */
    '/supervisor/transport-trip': string | TripToOpen | undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/transport-trip',
    screen: async () => (await import('#/features/bus-trip/BusTripsScreen')).BusTripsScreen,
    read: extra => textIn(extra) ?? recordIn<TripToOpen>(extra),
    again: 'ids',
  }),
]
