import {expect, test} from 'vitest'
import {FloatingCubit} from '#/components/floating/FloatingCubit'
import {SnackbarCubit} from '#/components/floating/snackbar'
import {TripFocus} from '#/features/bus-trip/TripFocus'
import {service} from '#/shell/service'
import {PageScope} from '#/state/useHolder'

const bus = {latitude: 33.5, longitude: 36.3}
const home = {latitude: 33.51, longitude: 36.31}

test('a student is found on the map, and let go again', () => {
  const focus = new TripFocus()
  const fits: unknown[] = []
  focus.camera.register((points, padding) => fits.push({points, padding}))
  focus.drawn.height = 1000
  focus.drawn.head = 150
  focus.panel.change(0.8)
  focus.locate({studentUserId: 'omar', point: home}, bus)
  expect([...focus.state.highlighted]).toEqual(['omar'])
  expect(focus.panel.state.share).toBe(0.38)
  expect(fits).toEqual([{points: [bus, home], padding: {left: 48, top: 174, right: 48, bottom: 412}}])

  focus.locate({studentUserId: 'nour', point: undefined}, bus)
  expect(service(SnackbarCubit).state.bar?.text).toBe('No location set')
  expect([...focus.state.highlighted]).toEqual(['omar'])
  focus.locate({studentUserId: 'omar', point: home}, bus)
  expect(focus.state.highlighted.size).toBe(0)
})

test('all who live where the map was tapped are pointed out, and the first comes into view', () => {
  const focus = new TripFocus()
  const revealed: string[] = []
  focus.reveal.listen(id => revealed.push(id))
  focus.panel.change(0.2)
  focus.tapHomes(['omar', 'nour'])
  expect(focus.panel.state.share).toBe(0.38)
  focus.tapHomes(['nour', 'omar'])
  expect(focus.state.highlighted.size).toBe(0)
  expect(revealed).toEqual(['omar'])
})

test('on the way home the list leads to the next student by driving alone, and once', () => {
  /** In metres north of the school. */
  const at = (metres: number | undefined) =>
    metres === undefined ? undefined : {latitude: 33.5 + metres / 110_900, longitude: 36.3}
  const cases: readonly {
    readonly what: string
    readonly home?: number
    /** Where somebody got on or off last. */
    readonly from?: number
    readonly way: readonly number[]
    readonly led: readonly number[]
  }[] = [
    {what: 'the bus moves up at the school', home: 200, from: 0, way: [40, 10, 60], led: []},
    {what: 'it leaves for a home nearby', home: 200, from: 0, way: [90, 200], led: [90]},
    {what: 'it passes a home far away', home: 1000, from: 0, way: [690, 710, 1000, 1400, 1000], led: [710]},
    {what: 'a brother gets off, too', home: 1000, from: 1000, way: [1010, 990], led: []},
    {what: 'a home is not on the map', from: 0, way: [40, 90, 200], led: [90]},
    {what: 'the phone hears late where it is', home: 200, way: [0, 40, 90], led: [90]},
    {what: 'it hears nothing on the way', home: 2000, from: 0, way: [2000], led: [2000]},
  ]
  for (const {what, home, from, way, led} of cases) {
    const focus = new TripFocus()
    const moves: number[] = []
    focus.stopAt(at(from))
    for (const place of way) {
      const stop = focus.moveOn.listen(() => moves.push(place))
      focus.driveOn(at(place)!, [{studentUserId: 'omar', point: at(home)}])
      stop()
    }
    expect(moves, what).toEqual(led)
  }
})

test('the list leads to the door that the bus comes to, and stays there while the bus stands', () => {
  const at = (metres: number) => ({latitude: 33.5 + metres / 110_900, longitude: 36.3})
  const cases: readonly {
    readonly what: string
    readonly homes: readonly number[]
    readonly way: readonly number[]
    readonly led: readonly number[]
  }[] = [
    {what: 'one sleeps', homes: [500, 1000, 1200], way: [300, 500, 800, 1000], led: [500, 1000]},
    {what: 'his home is near the next one', homes: [500, 680], way: [300, 500, 680], led: [500, 680]},
    {what: 'the next but one comes first', homes: [700, 500], way: [300, 500, 700], led: [500, 700]},
    {what: 'two live next door', homes: [500, 520], way: [300, 500, 530, 490, 530], led: [500]},
    {what: 'a position wavers', homes: [500, 590], way: [300, 600, 570, 600, 570], led: [500, 590]},
  ]
  for (const {what, homes, way, led} of cases) {
    const focus = new TripFocus()
    const shown: number[] = []
    focus.moveOn.listen(({next}) => shown.push(Number(next)))
    focus.stopAt(at(0))
    const stops = homes.map(home => ({studentUserId: `${home}`, point: at(home)}))
    for (const place of way) focus.driveOn(at(place), stops)
    expect(shown, what).toEqual(led)
  }
})

test('the list does not move on under an open menu', () => {
  const focus = new TripFocus()
  const shown: string[] = []
  focus.moveOn.listen(({next}) => shown.push(next))
  const page = new PageScope()
  void service(FloatingCubit).open(
    page,
    () => null,
    () => null,
  )
  focus.stopAt(bus)
  focus.driveOn(home, [{studentUserId: 'omar', point: home}])
  expect(shown).toEqual([])
  page.close()
  focus.driveOn(home, [{studentUserId: 'omar', point: home}])
  expect(shown).toEqual(['omar'])
})
