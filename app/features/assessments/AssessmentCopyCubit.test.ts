import {expect, test, vi} from 'vitest'
import {AssessmentCopyCubit, firstSelection} from '#/features/assessments/AssessmentCopyCubit'
import type {AssessmentSetupRepository} from '#/features/assessments/AssessmentSetupRepository'
import type {SubjectsRepository} from '#/school/subjects/SubjectsRepository'

test('what was chosen is copied to the subjects and terms that were chosen, and nothing else', async () => {
  const copyAssessmentsToTargets = vi.fn(async () => ({}))
  const repository = {
    loadAssessmentSeries: async () => [{id: 'homework'}],
    loadAllAssessments: async () => [{id: 'exam'}, {id: 'quiz'}],
    copyAssessmentsToTargets,
  } as unknown as AssessmentSetupRepository
  const subjects = {getSubject: async (id: string) => ({id})} as unknown as SubjectsRepository
  const copy = new AssessmentCopyCubit(repository, subjects)

  const source = {subjectId: 'maths', termId: 'first'}
  await copy.loadAssessmentCopySources(source)
  expect(firstSelection(copy.state.offered, source)).toEqual(['s:homework', 'a:exam', 'a:quiz'])
  const selected = [...firstSelection(copy.state.offered, {...source, assessmentId: 'quiz'}), 's:homework']
  await copy.copyAssessments(source, {selected, subjects: [{id: 'physics'}] as never, termIds: ['second']})
  expect(copyAssessmentsToTargets).toHaveBeenCalledWith({
    assessment_ids: ['quiz'],
    series_ids: ['homework'],
    source_subject_id: 'maths',
    source_term_id: 'first',
    targets: [{subject_id: 'physics'}, {subject_id: 'maths', term_id: 'second'}],
  })
})
