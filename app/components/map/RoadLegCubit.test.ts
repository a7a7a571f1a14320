import {expect, test, vi} from 'vitest'
import {RoadLegCubit} from '#/components/map/RoadLegCubit'
import type {RoadRouteRequest} from '#/components/map/RoadRouteRequest'
import type {MapPoint} from '#/platform/map/MapPoint'

const north = (metres: number): MapPoint => ({latitude: 33.5 + metres / 111_000, longitude: 36.3})
const [start, stop, otherStop] = [north(0), north(2000), north(3000)]

function roadToNextStop() {
  const asked: {to: MapPoint; answer: (leg: readonly MapPoint[]) => void}[] = []
  const request = {
    fetchLeg: (_: MapPoint, to: MapPoint) => new Promise(answer => asked.push({to, answer})),
  } as unknown as RoadRouteRequest
  return {asked, road: new RoadLegCubit(request)}
}

test('a bus that creeps asks for no new road, one that has come further does', async () => {
  const {asked, road} = roadToNextStop()
  const first = road.refreshNextLeg(start, stop)
  asked[0]!.answer([start, stop])
  await first
  expect(road.state.leg).toEqual([start, stop])

  await road.refreshNextLeg(north(50), stop)
  expect(asked).toHaveLength(1)
  const second = road.refreshNextLeg(north(80), stop)
  // The old road stays in view until the new one is there.
  expect(road.state.leg).toEqual([start, stop])
  asked[1]!.answer([north(80), stop])
  await second
  expect(road.state.leg).toEqual([north(80), stop])
})

test('a new goal takes the old road away, also when that is still on its way', async () => {
  const {asked, road} = roadToNextStop()
  const old = road.refreshNextLeg(start, stop)
  const fresh = road.refreshNextLeg(start, otherStop)
  asked[1]!.answer([start, otherStop])
  await fresh
  asked[0]!.answer([start, stop])
  await old
  expect(road.state.leg).toEqual([start, otherStop])

  await road.refreshNextLeg(start, undefined)
  expect(road.state.leg).toEqual([])
})

test('a road that nobody knows is looked for again only when the bus has come further', async () => {
  const fetchLeg = vi.fn(async (): Promise<readonly MapPoint[]> => [])
  const road = new RoadLegCubit({fetchLeg} as unknown as RoadRouteRequest)
  await road.refreshNextLeg(start, stop)
  const questions = fetchLeg.mock.calls.length
  await road.refreshNextLeg(north(20), stop)
  expect(fetchLeg).toHaveBeenCalledTimes(questions)

  fetchLeg.mockResolvedValue([north(80), stop])
  await road.refreshNextLeg(north(80), stop)
  expect(road.state.leg).toEqual([north(80), stop])
})
