import {afterEach, expect, test, vi} from 'vitest'
import {PlaceSearchCubit} from '#/components/map/PlaceSearchCubit'
import {type PlaceSearchResult, PlaceSearchService} from '#/components/map/PlaceSearchService'

const near = {latitude: 33.51384, longitude: 36.2765}
const place = (properties: object, coordinates: unknown = [36.29, 33.51]) => ({
  properties,
  geometry: {coordinates},
})

afterEach(() => {
  vi.useRealTimers()
})

test('places of the country are told by name and by where they lie', async () => {
  const asked: string[] = []
  const service = new PlaceSearchService(async address => {
    asked.push(address)
    return {
      features: [
        place({name: 'Mazzeh', countrycode: 'sy', district: 'Damascus', city: 'Damascus', country: 'Syria'}),
        place({name: 'Homs', city: 'Homs'}),
        place({name: 'Beirut', countrycode: 'LB'}),
        place({city: 'Damascus'}),
        place({name: 'Nowhere'}, [36.29]),
      ],
    }
  })
  const point = {latitude: 33.51, longitude: 36.29}
  expect(await service.search('  ma ', near)).toEqual([
    {name: 'Mazzeh', subtitle: 'Damascus، Syria', point},
    {name: 'Homs', subtitle: undefined, point},
  ])
  const {pathname, searchParams} = new URL(asked[0]!)
  expect(pathname).toMatch(/\/api\/$/)
  expect(Object.fromEntries(searchParams)).toEqual({
    q: 'ma',
    limit: '6',
    bbox: '35.4,32.3,42.4,37.4',
    lat: '33.5138',
    lon: '36.2765',
  })
  expect(await service.search(' m ', near)).toEqual([])
  expect(asked).toHaveLength(1)
})

test.each([
  ['none', undefined],
  ['a list', []],
  ['a feature that is none', {features: [place({name: 'Homs'}), null]}],
  ['a point of words', {features: [place({name: 'Homs'}, ['here', 'there'])]}],
])('an answer that is nonsense finds no place: %s', async (_, answer) => {
  expect(await new PlaceSearchService(async () => answer).search('Homs', near)).toEqual([])
})

test('only the last search is shown, and none once a place is chosen or the field is emptied', async () => {
  vi.useFakeTimers()
  const answers: ((places: readonly PlaceSearchResult[]) => void)[] = []
  const texts: string[] = []
  const search = (text: string) => {
    texts.push(text)
    return new Promise<readonly PlaceSearchResult[]>(answer => answers.push(answer))
  }
  const holder = new PlaceSearchCubit({search} as unknown as PlaceSearchService)
  const type = async (text: string) => {
    holder.onQueryChanged(text, () => near)
    await vi.advanceTimersByTimeAsync(350)
  }
  const found = (name: string): PlaceSearchResult => ({name, subtitle: undefined, point: near})

  holder.onQueryChanged('Maz', () => near)
  await type('Mazz')
  await type('Mazze')
  expect(texts).toEqual(['Mazz', 'Mazze'])
  answers[1]!([found('Mazzeh')])
  answers[0]!([found('old')])
  await vi.runAllTimersAsync()
  expect(holder.state.places).toEqual([found('Mazzeh')])

  await type('Homs')
  holder.selectPlace(found('Mazzeh'))
  answers[2]!([found('late')])
  await vi.runAllTimersAsync()
  expect(holder.state).toEqual({text: 'Mazzeh', places: undefined})

  // The last letter may have been typed just before.
  holder.onQueryChanged('Hama', () => near)
  holder.selectPlace(found('Mazzeh'))
  await vi.runAllTimersAsync()
  expect(texts).not.toContain('Hama')

  await type('Homs')
  await type('')
  answers[3]!([found('late')])
  await vi.runAllTimersAsync()
  expect(holder.state.places).toBeUndefined()
})
