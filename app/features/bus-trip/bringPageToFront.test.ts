import {expect, test, vi} from 'vitest'
import {bringPageToFront} from '#/features/bus-trip/bringPageToFront'
import {lifecycle} from '#/platform/lifecycle'
import {Unsent} from '#/session/Unsent'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

const notes = new Unsent<string, string>('notes')

test('a running trip comes to the front from whatever lies above it, and what was typed there is not lost', () => {
  vi.useFakeTimers()
  vi.spyOn(lifecycle, 'listen').mockReturnValue(() => {})
  const router = service(Router)
  const trip = '/supervisor/transport-trip'
  router.go(trip, 'bus-1')
  const {key} = router.current!
  void router.push(trip, 'bus-2')
  const answer = notes.open('answer')
  answer.keep(() => 'We are late')
  bringPageToFront(key)
  expect(router.current?.key).toBe(key)
  // The page fades away first.
  vi.advanceTimersByTime(300)
  answer.close()
  expect(notes.open('answer').found).toBe('We are late')
  vi.useRealTimers()
})
