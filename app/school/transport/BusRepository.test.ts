import {expect, test} from 'vitest'
import {BusRepository} from '#/school/transport/BusRepository'
import {ApiException} from '#/session/AppException'
import type {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'

/** A school with one trip under way, whose server fails with this as soon as it is asked who started it. */
const schoolWhoseStarterFails = (serverMessage: string) =>
  new BusRepository({
    runGraphQLQuery: async ({name}: {name: string}) => {
      if (name === 'BusTripListLive') throw new ApiException('Server error', {serverMessage})
      return {items: [{id: 'trip'}], total: 1}
    },
  } as unknown as GraphQLApiEndpoint)

test('trips under way are listed and counted though nobody knows any more who started one', async () => {
  const buses = schoolWhoseStarterFails('Cannot return null for non-nullable field BusTrip.started_by.')
  expect(await buses.listLiveTrips()).toEqual([{id: 'trip'}])
  expect(await buses.countRunningTrips()).toBe(1)
})

test('another failure is not taken for an unknown starter', async () => {
  await expect(schoolWhoseStarterFails('Out of order').countRunningTrips()).rejects.toThrow('Server error')
})
