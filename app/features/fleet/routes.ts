import type {TransportSegment} from '#/features/fleet/TransportTripsPage'
import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/buses': TransportSegment | undefined
    '/supervisor/bus-tab': undefined
    '/supervisor/fleet-live': undefined
    '/supervisor/under-capacity-trips': undefined
  }
}

const transportTripsPage = async () =>
  (await import('#/features/fleet/TransportTripsPage')).TransportTripsPage

const segments: readonly unknown[] = ['trips', 'buses', 'running'] satisfies TransportSegment[]

export const routes = [
  route({
    path: '/supervisor/buses',
    screen: transportTripsPage,
    read: extra => (segments.includes(extra) ? (extra as TransportSegment) : undefined),
  }),
  route({path: '/supervisor/bus-tab', screen: transportTripsPage}),
  route({
    path: '/supervisor/fleet-live',
    screen: async () => (await import('#/features/fleet/LiveTripsScreen')).LiveTripsScreen,
  }),
  route({
    path: '/supervisor/under-capacity-trips',
    screen: async () => (await import('#/features/fleet/UnderCapacityTripsScreen')).UnderCapacityTripsScreen,
  }),
]
