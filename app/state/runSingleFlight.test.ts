import {beforeEach, expect, test} from 'vitest'
import {forgetSingleFlights, runSingleFlight} from '#/state/runSingleFlight'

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

test('an action of an earlier session does not free the key of the next one', async () => {
  let endFirst = () => {}
  const first = runSingleFlight('save', undefined, () => new Promise<void>(resolve => (endFirst = resolve)))
  forgetSingleFlights()
  void runSingleFlight('save', undefined, () => new Promise(() => {}))
  endFirst()
  await first
  expect(await runSingleFlight('save', undefined, async () => 'second start')).toBeUndefined()
})
