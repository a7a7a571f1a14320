/*
 * Tests the cubit against a school server that is started once for the file, signing in and
 * loading the modules afresh before each test. One test covers a change that the server does not
 * carry out, the other changes that overlap.
 */
import {afterAll, beforeAll, beforeEach, expect, test, vi} from 'vitest'
import {ParentHomeModulesCubit} from '#/features/parent-home/ParentHomeModulesCubit'
import {SessionBloc} from '#/session/SessionBloc'
import {forgetServices, service} from '#/shell/service'
import {settings} from '#/shell/settings'
import {StateHolder} from '#/state/StateHolder'
import {type SchoolServer, startSchoolServer} from '../../../school-server/SchoolServer'

let server: SchoolServer
let home: ParentHomeModulesCubit

beforeAll(async () => {
  server = await startSchoolServer()
})
afterAll(() => server.close())

beforeEach(async () => {
  settings.apiUrl = server.url
  forgetServices()
  await service(SessionBloc).signIn('0911000001', 'school-demo')
  home = new ParentHomeModulesCubit()
  await home.loadModules()
})

const keys = () => home.state.modules.map(({key}) => key)
const isVisible = (name: string) =>
  home.state.modules.find(({key, label}) => key === name || label?.en === name)!.visible

test('the module of an announcement type that is switched off stays hidden, and the user learns why', async () => {
  const {key} = home.state.modules.find(({label}) => label?.en === 'Summer club')!
  const told = vi.spyOn(StateHolder, 'onChangeFailed')
  // Not awaited yet, so that the next line sees the module shown at once, before the server's
  // answer takes it back.
  const saved = home.setVisible(key, true)
  expect(isVisible(key)).toBe(true)
  await saved
  expect(isVisible(key)).toBe(false)
  expect(told.mock.calls[0]![0]).toMatchObject({message: 'settings.parentModules.customTypeInactive'})
})

test('quick changes one after another all reach the server', async () => {
  const [first, second, ...rest] = keys()
  // None of the calls waits for another. MARKS goes off and on again, so the later change must
  // win.
  await Promise.all([
    home.setVisible('MARKS', false),
    home.reorder(0, 1),
    home.setVisible('FEES', false),
    home.setVisible('MARKS', true),
  ])
  // Loads again so that the checks read what the server kept, not what was shown in advance.
  await home.loadModules()
  expect(keys()).toEqual([second, first, ...rest])
  expect([isVisible('MARKS'), isVisible('FEES')]).toEqual([true, false])
})
