import {expect, test} from 'vitest'
import {buildRoadRoute} from '#/components/map/buildRoadRoute'
import {RoadRouteRequest} from '#/components/map/RoadRouteRequest'

const [home, corner, school] = [33.5, 33.6, 33.7].map(latitude => ({latitude, longitude: 36.3}))
const roadOf = (...coordinates: unknown[]) => ({routes: [{geometry: {coordinates}}]})

const asking = (answers: readonly unknown[]) => {
  const asked: string[] = []
  const request = new RoadRouteRequest(async address => answers[asked.push(address) - 1])
  return {asked, request}
}

test('the legs of a route meet in one point, and each waypoint knows its place in the path', async () => {
  const {request, asked} = asking([
    roadOf([36.3, 33.5], [36.31, 33.55], [36.3, 33.6]),
    roadOf([36.3, 33.6], [36.3, 33.7]),
  ])
  const {path, legEnds} = await buildRoadRoute(request, [home!, corner!, school!])
  expect(path).toEqual([home, {latitude: 33.55, longitude: 36.31}, corner, school])
  expect(legEnds).toEqual([0, 2, 3])
  expect(asked[0]).toMatch(/\/route\/v1\/driving\/36\.3,33\.5;36\.3,33\.6\?overview=full&geometries=geojson$/)
})

test.each([
  ['no answer', undefined],
  ['a road of one point', roadOf([36.3, 33.5])],
  ['no road', {code: 'NoRoute', routes: []}],
  ['nonsense', {routes: [{geometry: {coordinates: ['x', null]}}]}],
])('%s is asked for once more, then the way goes straight ahead', async (_, answer) => {
  const {request, asked} = asking([answer, answer])
  expect(await buildRoadRoute(request, [home!, school!])).toEqual({path: [home, school], legEnds: [0, 1]})
  expect(asked).toHaveLength(2)
})

test('a single waypoint asks nobody', async () => {
  const {request, asked} = asking([])
  expect(await buildRoadRoute(request, [home!])).toEqual({path: [home], legEnds: [0]})
  expect(asked).toEqual([])
})
