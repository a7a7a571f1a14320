import {beforeEach, expect, test, vi} from 'vitest'
import {forgetSingleFlights, runInTurn, runSingleFlight} from '#/state/runSingleFlight'

beforeEach(forgetSingleFlights)

test('an action runs once at a time for the same tag and id', async () => {
  const started: string[] = []
  let finish = () => {}
  const save = (tag: string, id?: string) =>
    runSingleFlight(tag, id, async () => {
      started.push(`${tag} ${id}`)
      await new Promise<void>(resolve => {
        finish = resolve
      })
      return 'saved'
    })
  const first = save('grade-save', '1')
  expect(await save('grade-save', '1')).toBeUndefined()
  void save('grade-save', '2')
  void save('grade-save')
  expect(started).toEqual(['grade-save 1', 'grade-save 2', 'grade-save undefined'])
  finish()
  void first
})

test('a failed action frees its key and rejects with its own failure', async () => {
  const fail = () => runSingleFlight('save', undefined, () => Promise.reject(new Error('refused')))
  await expect(fail()).rejects.toThrow('refused')
  await expect(fail()).rejects.toThrow('refused')
})

test('what must not be lost runs once the others have ended, and never in the next session', async () => {
  const saved: string[] = []
  const ends: (() => void)[] = []
  const save = (name: string) =>
    runInTurn('grade-save', '1', async () => {
      await new Promise<void>(resolve => ends.push(resolve))
      saved.push(name)
    })
  const first = save('first')
  const second = save('second')
  void save('third')
  ends[0]!()
  await first
  await vi.waitUntil(() => ends.length === 2)
  forgetSingleFlights()
  ends[1]!()
  await second
  void save('next')
  await new Promise(resolve => setTimeout(resolve))
  expect(saved).toEqual(['first', 'second'])
  expect(ends, 'the third one was not begun').toHaveLength(3)
})

test('an action of an earlier session does not free the key of the next one', async () => {
  let endFirst = () => {}
  const first = runSingleFlight('save', undefined, () => new Promise<void>(resolve => (endFirst = resolve)))
  forgetSingleFlights()
  void runSingleFlight('save', undefined, () => new Promise(() => {}))
  endFirst()
  await first
  expect(await runSingleFlight('save', undefined, async () => 'second start')).toBeUndefined()
})
