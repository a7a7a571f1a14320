/*
 * Checks that creating an exam category leaves the school with exactly one exam, whether the
 * server accepts it, refuses it, or carries it out and then loses the answer. An array stands for
 * the server, and the bloc works on it through a partial repository.
 */
import {expect, test, vi} from 'vitest'
import {AssessmentSetupBloc} from '#/features/assessments/AssessmentSetupBloc'
import type {AssessmentSetupRepository} from '#/features/assessments/AssessmentSetupRepository'
import {AppException} from '#/session/AppException'
import {StateHolder} from '#/state/StateHolder'

// Replaces the handler with an empty one, since two of the cases make a change fail on purpose.
vi.spyOn(StateHolder, 'onChangeFailed').mockImplementation(() => {})

/** A school with two types, of which the second is the exam. */
function openSchool(createCategory: (add: () => void) => void) {
  const categories = [
    {id: 'test', name: 'Test', is_exam: false, order: 0},
    {id: 'exam', name: 'Exam', is_exam: true, order: 1},
  ]
  const repository: Partial<{[name in keyof AssessmentSetupRepository]: unknown}> = {
    // Hands out copies, so that later updates to the array do not alter what the bloc has already
    // received.
    loadAssessmentCategories: async () => categories.map(category => ({...category})),
    updateAssessmentCategory: async (change: {id: string}) =>
      Object.assign(categories.find(({id}) => id === change.id)!, change),
    // Each case decides here whether the new category is added before the call ends or fails.
    createAssessmentCategory: async () =>
      createCategory(() => categories.push({id: 'new', name: 'Final', is_exam: true, order: 2})),
  }
  const none = {} as never
  const setup = new AssessmentSetupBloc(repository as unknown as AssessmentSetupRepository, none, none)
  return {setup, examsThere: () => categories.filter(({is_exam}) => is_exam).map(({id}) => id)}
}

test.each([
  ['a new exam takes the old one’s place', (add: () => void) => add(), ['new']],
  [
    'one that is refused leaves the school its exam',
    () => {
      throw new AppException('refused')
    },
    ['exam'],
  ],
  [
    'one whose answer is lost is the only exam all the same',
    (add: () => void) => {
      // Adding comes before throwing: the bloc sees an error, yet finds an exam when it loads the
      // categories again, and so leaves the old one unmarked.
      add()
      throw new AppException('lost', {mayHaveArrived: true})
    },
    ['new'],
  ],
])('%s', async (_, createCategory, exams) => {
  const {setup, examsThere} = openSchool(createCategory)
  // The rejection is swallowed because only the categories left behind are compared.
  await setup.createAssessmentCategory({name: 'Final', is_exam: true}).catch(() => {})
  expect(examsThere()).toEqual(exams)
})
