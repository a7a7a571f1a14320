import {expect, test} from 'vitest'
import {SnackbarCubit} from '#/components/floating/snackbar'
import {TripFocus} from '#/features/bus-trip/TripFocus'
import {service} from '#/shell/service'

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
