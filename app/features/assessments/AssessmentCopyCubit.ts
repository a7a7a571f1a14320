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
  /** The one thing that is to be copied; all are without either. */
  readonly assessmentId?: string
  readonly seriesId?: string
}

interface AssessmentCopyState {
  readonly subject: SubjectItem | undefined
  /** What can be copied, the series first. */
  readonly offered: readonly Marked[]
  /** Of those, by their keys. */
  readonly selected: ReadonlySet<string>
  readonly targetSubjects: readonly SubjectItem[]
  /** Other terms of the same subject. */
  readonly targetTermIds: ReadonlySet<string>
  /** What became of each target, once it is done. */
  readonly result: AssessmentCopy | undefined
}

/** Copies assessments of one subject and term to other subjects and terms. */
export class AssessmentCopyCubit extends LoadingHolder<AssessmentCopyState> {
  constructor(
    private readonly repository = service(AssessmentSetupRepository),
    private readonly subjects = service(SubjectsRepository),
  ) {
    super({
      subject: undefined,
      offered: [],
      selected: new Set(),
      targetSubjects: [],
      targetTermIds: new Set(),
      result: undefined,
    })
  }

  loadAssessmentCopySources({subjectId, termId, assessmentId, seriesId}: CopySource) {
    void this.load('subject', () => this.subjects.getSubject(subjectId))
    return this.load('offered', async () => {
      const [series, singles] = await Promise.all([
        this.repository.loadAssessmentSeries(subjectId, termId),
        this.repository.loadAllAssessments(subjectId, termId),
      ])
      const offered = [...series.map(item => ({series: item})), ...singles.map(item => ({single: item}))]
      const wanted = assessmentId ? `a:${assessmentId}` : seriesId ? `s:${seriesId}` : undefined
      const keys = offered.map(keyOfMarked)
      this.emit({selected: new Set(wanted ? keys.filter(key => key === wanted) : keys)})
      return offered
    })
  }

  toggleItem(key: string): void {
    this.emit({selected: toggled(this.state.selected, key)})
  }

  toggleTargetTerm(termId: string): void {
    this.emit({targetTermIds: toggled(this.state.targetTermIds, termId)})
  }

  setTargetSubjects(subjects: readonly SubjectItem[]): void {
    const {subject: source} = this.state
    this.emit({targetSubjects: subjects.filter(({id}) => id !== source?.id)})
  }

  copyAssessments({subjectId, termId}: CopySource) {
    const {offered, selected, targetSubjects, targetTermIds} = this.state
    const chosen = offered.filter(marked => selected.has(keyOfMarked(marked)))
    return this.change(async () => {
      const result = await this.repository.copyAssessmentsToTargets({
        assessment_ids: chosen.flatMap(marked => ('single' in marked ? marked.single.id : [])),
        series_ids: chosen.flatMap(marked => ('series' in marked ? marked.series.id : [])),
        source_subject_id: subjectId,
        source_term_id: termId,
        targets: [
          ...targetSubjects.map(({id}) => ({subject_id: id})),
          ...[...targetTermIds].map(term_id => ({subject_id: subjectId, term_id})),
        ],
      })
      this.emit({result})
      return result
    })
  }
}

function toggled(ids: ReadonlySet<string>, id: string): ReadonlySet<string> {
  const next = new Set(ids)
  if (!next.delete(id)) next.add(id)
  return next
}
