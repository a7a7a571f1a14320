import type {TransportSegment} from '#/features/fleet/TransportTripsScreen'
import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/buses': TransportSegment | undefined
    '/supervisor/bus-tab': undefined
    '/supervisor/fleet-live': undefined
    '/supervisor/under-capacity-trips': undefined
  }
}

const transportTripsScreen = async () =>
  (await import('#/features/fleet/TransportTripsScreen')).TransportTripsScreen

const segments: readonly unknown[] = ['trips', 'buses', 'running'] satisfies TransportSegment[]

export const routes = [
  route({
    path: '/supervisor/buses',
    screen: transportTripsScreen,
    read: extra => (segments.includes(extra) ? (extra as TransportSegment) : undefined),
  }),
  route({path: '/supervisor/bus-tab', screen: transportTripsScreen}),
  route({
    path: '/supervisor/fleet-live',
    screen: async () => (await import('#/features/fleet/LiveTripsScreen')).LiveTripsScreen,
  }),
  route({
    path: '/supervisor/under-capacity-trips',
    screen: async () => (await import('#/features/fleet/UnderCapacityTripsScreen')).UnderCapacityTripsScreen,
  }),
]
