/*
 * Runs BusRepository against a stub API that throws for the two queries that ask for a name and
 * answers every other one. A result can therefore only come from the second query given to
 * askWithoutName, which is what the first two tests prove for the trip list, the count and a
 * single trip.
 */
import {expect, test} from 'vitest'
import {BusRepository} from '#/school/transport/BusRepository'
import {ApiException} from '#/session/AppException'
import type {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'

/** A school with one trip, whose server answers so when it is asked who started the trip or rode on it. */
const schoolWhoseStarterFails = (serverMessage: string) =>
  new BusRepository({
    runGraphQLQuery: async ({name}: {name: string}) => {
      if (['BusTripListLive', 'BusTripGet'].includes(name))
        throw new ApiException('Server error', {serverMessage})
      // One answer serves both shapes: getTrip sorts the two event arrays, so they must be there,
      // while the list and the count read items and total.
      return {id: 'trip', events: [], overspeed_events: [], items: [{id: 'trip'}], total: 1}
    },
  } as unknown as GraphQLApiEndpoint)

test('trips under way are listed and counted though nobody knows any more who started one', async () => {
  const buses = schoolWhoseStarterFails('Cannot return null for non-nullable field BusTrip.started_by.')
  expect(await buses.listLiveTrips()).toEqual([{id: 'trip'}])
  expect(await buses.countRunningTrips()).toBe(1)
})

test('a trip is told though a student who rode on it has been deleted', async () => {
  const buses = schoolWhoseStarterFails(
    'Cannot return null for non-nullable field BusStudentTripEvent.student.',
  )
  expect((await buses.getTrip('trip')).id).toBe('trip')
})

test('another failure is not taken for an unknown starter', async () => {
  // This message names no field, so the second query must not hide the failure. The text expected
  // is the exception's own message, not the server's.
  await expect(schoolWhoseStarterFails('Out of order').countRunningTrips()).rejects.toThrow('Server error')
})
