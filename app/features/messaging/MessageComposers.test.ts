import {expect, test, vi} from 'vitest'
import '#/platform/testBrowser'
import {MessageComposers} from '#/features/messaging/MessageComposers'
import {LogoutHooks} from '#/session/LogoutHooks'
import {SessionCubit} from '#/session/SessionCubit'
import type {SessionUser} from '#/session/SessionState'
import {service} from '#/shell/service'

vi.mock('#/platform/lifecycle', () => ({lifecycle: {listen: () => () => {}}}))

function signIn(id: string) {
  service(SessionCubit).reset()
  service(LogoutHooks).run()
  service(SessionCubit).reset({user: {id} as SessionUser})
}

test('a draft waits for its writer, whoever signs in meanwhile', () => {
  const composer = () => service(MessageComposers).of('conversation')
  signIn('huda')
  composer().write('Which stop?')
  signIn('rana')
  expect(composer().state.text).toBe('')
  composer().write('At the school')
  signIn('huda')
  expect(composer().state.text).toBe('Which stop?')
})

test('lists name the conversations in which something waits, also before one of them is opened', () => {
  vi.useFakeTimers()
  signIn('huda')
  const composer = service(MessageComposers).of('conversation')
  composer.write('At half past seven')
  expect([...service(MessageComposers).state.unsentIn]).toEqual(['conversation'])
  vi.runAllTimers()
  const afterRestart = new MessageComposers()
  afterRestart.findUnsent()
  expect([...afterRestart.state.unsentIn]).toEqual(['conversation'])
  composer.write(' ')
  expect([...service(MessageComposers).state.unsentIn]).toEqual([])
  vi.useRealTimers()
})
