import {expect, test} from 'vitest'
import {GradeEntryBloc, type MarkedAs} from '#/features/grade-entry/GradeEntryBloc'
import type {GradeEntryRepository} from '#/features/grade-entry/GradeEntryRepository'

const day = {series_id: 'oral', section_id: 'A'}
const mark = (student_user_id: string, numeric_score: number) => ({student_user_id, numeric_score})

/** Each assessment and day has a mark of its own; a save is answered when `answer` is called. */
function openMarks() {
  let answer = () => {}
  const marks: {[of: string]: object[]} = {first: [mark('rana', 1)], second: [mark('rana', 2)]}
  const repository = {
    loadStudentGrades: async ({assessment_id}: {assessment_id: string}) => marks[assessment_id],
    loadSeriesSession: async ({date}: {date: string}) => ({
      ...{date, section_id: day.section_id, series: {id: day.series_id}, roster: []},
      grades: [mark('rana', Number(date.slice(-1)))],
    }),
    saveGradeBatch: ({grades}: {grades: object[]}) =>
      new Promise(resolve => {
        answer = () => resolve({grades})
      }),
  }
  const none = {} as never
  const holder = new GradeEntryBloc(repository as unknown as GradeEntryRepository, none, none, none, none)
  return {holder, answer: () => answer()}
}

test.each<[string, MarkedAs, (holder: GradeEntryBloc) => Promise<void>, number]>([
  ['in their own assessment', 'first', async () => {}, 9],
  ['not in another assessment', 'first', holder => holder.selectGradeEntryAssessment('maths', 'second'), 2],
  [
    'not on another day',
    {...day, date: '2026-03-01'},
    holder => holder.loadSeriesSession({...day, date: '2026-03-02'}),
    2,
  ],
])('marks that are saved late show only where they belong: %s', async (_, markedAs, goOn, expected) => {
  const {holder, answer} = openMarks()
  if (typeof markedAs === 'string') await holder.selectGradeEntryAssessment('maths', markedAs)
  else await holder.loadSeriesSession(markedAs)
  const saving = holder.saveGrades(markedAs, [mark('rana', 9)])
  await goOn(holder)
  answer()
  expect(await saving).toMatchObject({notStored: []})
  const shown = holder.state.session?.grades ?? holder.state.grades
  expect(shown.map(({numeric_score}) => numeric_score)).toEqual([expected])
})
