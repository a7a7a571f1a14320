import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import {RosterChecklistCubit} from '#/features/rosters/RosterChecklistCubit'
import type {RostersRepository} from '#/features/rosters/RostersRepository'
import type {RosterChecklist, RosterChecklistRow} from '#/features/rosters/records'
import {lifecycle} from '#/platform/lifecycle'
import {preferences} from '#/platform/preferences'
import {ApiException} from '#/session/AppException'
import {forgetSingleFlights} from '#/state/runSingleFlight'
import {Signal} from '#/state/Signal'

beforeEach(() => {
  vi.useFakeTimers()
  forgetSingleFlights()
  for (const key of preferences.keys()) preferences.remove(key).catch(() => {})
  vi.spyOn(lifecycle, 'listen').mockReturnValue(() => {})
})
afterEach(() => void vi.useRealTimers())

const row = (student_user_id: string, checked = false) => ({student_user_id, checked}) as RosterChecklistRow

/** A server that answers each save when the test tells it to. */
class Server {
  readonly ticked = new Signal()
  readonly ticks = new Map<string, boolean>([
    ['rami', false],
    ['sana', false],
  ])
  readonly saves: {entries: object; succeed: () => void; fail: (error?: Error) => void}[] = []

  #answer(): RosterChecklist {
    const items = Array.from(this.ticks, ([id, checked]) => row(id, checked))
    return {roster: undefined, items, total: items.length}
  }
  getRosterChecklist = async () => this.#answer()
  setRosterEntries = (_: string, entries: ReadonlyMap<string, boolean>) =>
    new Promise((resolve, reject) => {
      this.saves.push({
        entries: Object.fromEntries(entries),
        succeed: () => {
          for (const [id, checked] of entries) this.ticks.set(id, checked)
          resolve(this.#answer())
        },
        fail: (error = new Error('No connection')) => reject(error),
      })
    })
}

async function opened(server = new Server()) {
  const holder = new RosterChecklistCubit(server as unknown as RostersRepository)
  await holder.loadChecklist('trip')
  const tick = (id: string) =>
    holder.toggle(holder.state.checklist.items.find(row => row.student_user_id === id)!)
  const settle = () => vi.advanceTimersByTimeAsync(0)
  return {server, holder, tick, settle}
}

test('ticks are saved together after a pause, and newer ones follow', async () => {
  const {server, holder, tick, settle} = await opened()
  tick('rami')
  await vi.advanceTimersByTimeAsync(1000)
  tick('sana')
  tick('sana')
  await vi.advanceTimersByTimeAsync(1000)
  expect(server.saves).toEqual([])
  await vi.advanceTimersByTimeAsync(500)
  expect(server.saves.map(({entries}) => entries)).toEqual([{rami: true, sana: false}])

  // The user changes her mind before the save is answered.
  tick('rami')
  await vi.advanceTimersByTimeAsync(5000)
  expect(server.saves).toHaveLength(1)
  server.saves[0]!.succeed()
  await settle()
  expect(holder.state.unsaved).toEqual(new Map([['rami', false]]))
  server.saves[1]!.succeed()
  await settle()
  expect(server.ticks.get('rami')).toBe(false)
  expect(holder.state).toMatchObject({unsaved: new Map(), hasSaved: true, saving: false})
})

test('who comes back and changes a tick again is not overtaken by the first one', async () => {
  const {server, holder, tick, settle} = await opened()
  tick('rami')
  holder.close()
  const again = await opened(server)
  again.tick('rami')
  await vi.advanceTimersByTimeAsync(5000)
  expect(server.saves.map(({entries}) => entries)).toEqual([{rami: true}])
  server.saves[0]!.succeed()
  await settle()
  server.saves[1]!.succeed()
  await settle()
  expect(server.ticks.get('rami')).toBe(false)
})

test('what could not be saved stays, and goes along with the next ticks', async () => {
  const {server, holder, tick, settle} = await opened()
  tick('rami')
  void holder.save()
  server.saves[0]!.fail()
  await settle()
  expect(holder.state.unsaved).toEqual(new Map([['rami', true]]))
  tick('sana')
  await vi.advanceTimersByTimeAsync(1500)
  expect(server.saves[1]!.entries).toEqual({rami: true, sana: true})
})

test('what could not be saved before its page was left goes out when the roster is opened again', async () => {
  const {server, holder, tick, settle} = await opened()
  tick('rami')
  holder.close()
  server.saves[0]!.fail()
  await settle()
  const next = await opened()
  expect(next.holder.state.unsaved).toEqual(new Map([['rami', true]]))
  await vi.advanceTimersByTimeAsync(1500)
  next.server.saves[0]!.succeed()
  await vi.advanceTimersByTimeAsync(1500)
  expect((await opened()).holder.state.unsaved).toEqual(new Map())
})

test('what is ticked on a second visit is kept, whatever becomes of the first one’s ticks', async () => {
  const {server, holder, tick, settle} = await opened()
  tick('rami')
  await vi.advanceTimersByTimeAsync(2000)
  holder.close()
  const again = await opened(server)
  again.tick('sana')
  await vi.advanceTimersByTimeAsync(2000)
  server.saves[0]!.succeed()
  await settle()
  server.saves[1]!.fail()
  await settle()
  again.holder.close()
  server.saves[2]!.fail()
  await settle()
  expect((await opened()).holder.state.unsaved.get('sana')).toBe(true)
})

test('what the school has refused does not come back to hold up newer ticks', async () => {
  const {server, holder, tick, settle} = await opened()
  tick('rami')
  holder.close()
  server.saves[0]!.fail(new ApiException('He has left', {code: 'BAD_USER_INPUT'}))
  await settle()
  expect((await opened()).holder.state.unsaved).toEqual(new Map())
})

test('the last ticks are saved when the page is left, also behind a save that is still on its way', async () => {
  const {server, holder, tick, settle} = await opened()
  tick('rami')
  void holder.save()
  tick('sana')
  holder.close()
  server.saves[0]!.succeed()
  await settle()
  server.saves[1]!.succeed()
  await settle()
  expect(server.ticks).toEqual(
    new Map([
      ['rami', true],
      ['sana', true],
    ]),
  )
  expect(server.saves).toHaveLength(2)
})
