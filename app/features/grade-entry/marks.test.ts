import {describe, expect, test} from 'vitest'
import {
  changesOf,
  errorsByStudent,
  marksByStudent,
  readScore,
  type SavedMark,
  scoreProblem,
  studentsNotStored,
  summaryOf,
  typedScore,
} from '#/features/grade-entry/marks'

const mark = (
  student_user_id: string,
  numeric_score: number | null,
  descriptive_level_id: string | null = null,
) => ({
  student_user_id,
  numeric_score,
  descriptive_level_id,
})

test.each([
  ['15', undefined],
  ['١٥٫٥', undefined],
  ['۷,۵', undefined],
  ['20', undefined],
  ['25', 'outOfRange'],
  ['20.1', 'outOfRange'],
  ['-3', 'noNumber'],
  ['1o', 'noNumber'],
  ['7 8', 'noNumber'],
])('%s, typed where 20 is the most, has the problem %s', (typed, problem) => {
  expect(scoreProblem(typedScore(typed), 20)).toBe(problem)
})

test.each([
  ['8.', 8],
  [' 9.5 ', 9.5],
  ['.5', 0.5],
  ['1.2.3', undefined],
  ['.', undefined],
  ['', undefined],
])('"%s" means %s', (text, score) => {
  expect(readScore(text)).toBe(score)
})

describe('what is to be saved', () => {
  const rows = ['ali', 'rim', 'sami'].map(id => ({id, name: id}))
  const find = (entries: {[id: string]: string}, saved: SavedMark[] = [], isDescriptive = false) =>
    changesOf({
      rows,
      entries: new Map(Object.entries(entries)),
      saved: marksByStudent(saved),
      max: 20,
      isDescriptive,
    })

  test.each([
    ['a new mark', {ali: '8.'}, undefined, {numeric_score: 8}],
    ['a full mark', {ali: '20'}, undefined, {numeric_score: 20}],
    ['a zero', {ali: '0'}, undefined, {numeric_score: 0}],
    ['another mark', {ali: '15.001'}, 15, {numeric_score: 15.001}],
    ['the same mark', {ali: '15.00005'}, 15, undefined],
    ['a mark taken away', {ali: ' '}, 15, {clear: true}],
    ['nothing where nothing was', {ali: ''}, undefined, undefined],
    ['a mark that was only looked at', {}, 17.25, undefined],
  ])('%s', (_, entries, score, change) => {
    const saved = score === undefined ? [] : [mark('ali', score)]
    expect(find(entries as {}, saved).changes).toEqual(change ? [{student_user_id: 'ali', ...change}] : [])
  })

  test('levels', () => {
    const saved = [mark('ali', null, 'good'), mark('rim', null, 'good')]
    expect(find({ali: '', rim: 'good', sami: 'weak'}, saved, true).changes).toEqual([
      {student_user_id: 'ali', clear: true},
      {student_user_id: 'sami', descriptive_level_id: 'weak'},
    ])
  })

  test('what is wrong is told from the first row on', () => {
    expect(find({sami: '1.2.3', ali: '7', rim: '21'})).toEqual({
      changes: [{student_user_id: 'ali', numeric_score: 7}],
      problems: [
        {row: rows[1], reason: 'outOfRange'},
        {row: rows[2], reason: 'noNumber'},
      ],
    })
  })
})

test('what the server has not stored is told by student', () => {
  const changes = [
    {student_user_id: 'cleared', clear: true},
    {student_user_id: 'kept', clear: true},
    {student_user_id: 'rounded', numeric_score: 7.333},
    {student_user_id: 'other', numeric_score: 7},
    {student_user_id: 'lost', numeric_score: 7},
    {student_user_id: 'level', descriptive_level_id: 'good'},
  ]
  const stored = [mark('kept', 5), mark('rounded', 7.33), mark('other', 7.01), mark('level', null, 'weak')]
  expect(studentsNotStored(changes, marksByStudent(stored))).toEqual(['kept', 'other', 'lost', 'level'])
})

test('the server’s words go to the rows that it means', () => {
  const sent = ['ali', 'rim', 'sami', 'nour'].map(student_user_id => ({student_user_id}))
  const errors = {
    'grades.3.numeric_score': 'too high',
    'grades.3': 'wrong',
    'grades.12.numeric_score': 'whose?',
    'grades.1x': 'no row',
    assessment_id: 'no row either',
  }
  expect([...errorsByStudent(errors, sent)]).toEqual([['nour', 'too high']])
})

test('the average is that of the marks that can be read', () => {
  expect(summaryOf(['8.', '9', '1.2.3', '25', ' '], 20)).toEqual({graded: 4, ungraded: 1, average: 8.5})
  expect(summaryOf([''], 20).average).toBeUndefined()
})
