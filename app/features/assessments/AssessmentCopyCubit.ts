import {AssessmentSetupRepository} from '#/features/assessments/AssessmentSetupRepository'
import type {AssessmentCopy} from '#/features/assessments/operations.generated'
import {keyOfMarked, type Marked} from '#/features/assessments/records'
import type {SubjectItem} from '#/school/subjects/SubjectItem'
import {SubjectsRepository} from '#/school/subjects/SubjectsRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

export type CopySource = {
  readonly subjectId: string
  readonly termId: string
  /** The only assessment or series to copy; without either, all are copied. */
  readonly assessmentId?: string
  readonly seriesId?: string
}

/** The assessments to copy, by their keys, and the targets. */
export interface CopyChoice {
  readonly selected: readonly string[]
  readonly subjects: readonly SubjectItem[]
  /** Other terms of the same subject. */
  readonly termIds: readonly string[]
}

/** The outcome for each target, and the subjects among these. */
export interface CopyOutcome extends AssessmentCopy {
  readonly subjects: readonly SubjectItem[]
}

interface AssessmentCopyState {
  readonly subject: SubjectItem | undefined
  /** The assessments that can be copied, the series first. */
  readonly offered: readonly Marked[]
  /** Set once they have been copied. */
  readonly result: CopyOutcome | undefined
}

/** The assessment for which the page was opened, else all. */
export function firstSelection(
  offered: readonly Marked[],
  {assessmentId, seriesId}: CopySource,
): readonly string[] {
  const wanted = assessmentId ? `a:${assessmentId}` : seriesId ? `s:${seriesId}` : undefined
  return offered.map(keyOfMarked).filter(key => !wanted || key === wanted)
}

/** Copies assessments of one subject and term to other subjects and terms. */
export class AssessmentCopyCubit extends LoadingHolder<AssessmentCopyState> {
  constructor(
    private readonly repository = service(AssessmentSetupRepository),
    private readonly subjects = service(SubjectsRepository),
  ) {
    super({subject: undefined, offered: [], result: undefined})
  }

  loadAssessmentCopySources({subjectId, termId}: CopySource) {
    void this.load('subject', () => this.subjects.getSubject(subjectId))
    return this.load('offered', async () => {
      const [series, singles] = await Promise.all([
        this.repository.loadAssessmentSeries(subjectId, termId),
        this.repository.loadAllAssessments(subjectId, termId),
      ])
      return [...series.map(item => ({series: item})), ...singles.map(item => ({single: item}))]
    })
  }

  copyAssessments({subjectId, termId}: CopySource, {selected, subjects, termIds}: CopyChoice) {
    const chosen = this.state.offered.filter(marked => selected.includes(keyOfMarked(marked)))
    return this.change(async () => {
      const result = await this.repository.copyAssessmentsToTargets({
        assessment_ids: chosen.flatMap(marked => ('single' in marked ? marked.single.id : [])),
        series_ids: chosen.flatMap(marked => ('series' in marked ? marked.series.id : [])),
        source_subject_id: subjectId,
        source_term_id: termId,
        targets: [
          ...subjects.map(({id}) => ({subject_id: id})),
          ...termIds.map(term_id => ({subject_id: subjectId, term_id})),
        ],
      })
      this.emit({result: {...result, subjects}})
      return result
    })
  }
}
