/*
 * Registers the page for rehearsing a trip and ties its path to the settings it needs.
 */
import type {TripSimulationConfig} from '#/features/trip-simulation/TripSimulationCubit'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/transport-trip/simulation': TripSimulationConfig
  }
}

export const routes = [
  route({
    path: '/supervisor/transport-trip/simulation',
    // The dynamic import loads the screen when it is asked for, not with this list.
    screen: async () =>
      (await import('#/features/trip-simulation/TripSimulationScreen')).TripSimulationScreen,
    read: recordIn<TripSimulationConfig>,
    without: '/supervisor/transport-trip',
  }),
]
