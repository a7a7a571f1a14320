import {expect, test} from 'vitest'
import {GradeEntriesCubit} from '#/features/grade-entry/GradeEntriesCubit'

test('after a save, what was not stored and what was typed meanwhile are still to be saved', () => {
  const entries = new GradeEntriesCubit()
  for (const student of ['rana', 'omar', 'lina']) entries.enter({id: student, name: student}, '12')
  const sent = entries.state.entries
  entries.enter({id: 'omar', name: 'omar'}, '15')
  entries.keep(['lina'], sent)
  expect([...entries.state.entries]).toEqual([
    ['omar', '15'],
    ['lina', '12'],
  ])
})
