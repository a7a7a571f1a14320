import {expect, test, vi} from 'vitest'
import {lifecycle} from '#/platform/lifecycle'
import {keepWhatGoes} from '#/session/removal'
import {SessionCubit} from '#/session/SessionCubit'
import {Unsent} from '#/session/Unsent'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {startRouter} from '#/shell/startRouter'

test('what was typed on a page that had to make room is kept, though its user goes on at once', () => {
  vi.spyOn(lifecycle, 'listen').mockReturnValue(() => {})
  service(SessionCubit).update({user: {id: 'driver', role: 'DRIVER'} as never})
  startRouter()
  const notes = new Unsent<string, string>('notes')
  const note = notes.open('note')
  note.keep(() => 'We are late')
  keepWhatGoes()
  void service(Router).push('/supervisor/buses')
  // The page fades away first.
  note.close()
  expect(notes.open('note').found).toBe('We are late')
})
