import {AssessmentSetupRepository} from '#/features/assessments/AssessmentSetupRepository'
import type {
  AssessmentCategoryCreateInput,
  AssessmentCategoryUpdateInput,
  AssessmentCreateInput,
  AssessmentSeriesCreateInput,
  AssessmentSeriesUpdateInput,
  AssessmentUpdateInput,
} from '#/features/assessments/operations.generated'
import type {AssessmentCategory, AssessmentItem, AssessmentSeriesItem} from '#/features/assessments/records'
import {DescriptiveScaleRepository} from '#/school/scales/DescriptiveScaleRepository'
import type {DescriptiveScaleLevelItem} from '#/school/scales/records'
import {type SubjectItem, type TermWishes, termFor} from '#/school/subjects/SubjectItem'
import {SubjectsRepository} from '#/school/subjects/SubjectsRepository'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'
import {renumbered} from '#/state/renumbered'

interface AssessmentSetupState {
  readonly categories: readonly AssessmentCategory[]
  readonly subject: SubjectItem | undefined
  /** The term whose assessments are listed; undefined where the subject is taught in one term only. */
  readonly termId: string | undefined
  readonly assessments: ListPage<AssessmentItem>
  /** The recurring assessments, paused ones included. */
  readonly series: readonly AssessmentSeriesItem[]
  /** The levels in which the subject is marked, if it is. */
  readonly levels: readonly DescriptiveScaleLevelItem[]
  /** All assessments that count towards the subject's grade in the term, also those that the list has not loaded. */
  readonly weighed: readonly Weighed[]
}

export type Weighed = Pick<AssessmentItem, 'id' | 'weight_percent'>

/** The school's types of assessment, and the assessments of one subject. */
export class AssessmentSetupBloc extends LoadingHolder<AssessmentSetupState> {
  constructor(
    private readonly repository = service(AssessmentSetupRepository),
    private readonly subjects = service(SubjectsRepository),
    private readonly scales = service(DescriptiveScaleRepository),
  ) {
    super({
      categories: [],
      subject: undefined,
      termId: undefined,
      assessments: noPages,
      series: [],
      levels: [],
      weighed: [],
    })
  }

  loadAssessmentSetup() {
    return this.load('categories', () => this.repository.loadAssessmentCategories())
  }

  createAssessmentCategory(category: AssessmentCategoryCreateInput) {
    return this.#changeCategory(category, () => this.repository.createAssessmentCategory(category))
  }

  updateAssessmentCategory(category: AssessmentCategoryUpdateInput) {
    return this.#changeCategory(category, () => this.repository.updateAssessmentCategory(category))
  }

  /** Only one category can be the exam: the present one is unmarked first, and marked again if the change fails. */
  #changeCategory(
    {id, is_exam}: Partial<Pick<AssessmentCategoryUpdateInput, 'id' | 'is_exam'>>,
    save: () => Promise<AssessmentCategory>,
  ) {
    return this.change(async () => {
      if (!is_exam) return save()
      const exams = (await this.repository.loadAssessmentCategories()).filter(other => other.is_exam)
      const others = exams.filter(other => other.id !== id)
      const mark = async (isExam: boolean) => {
        for (const other of others) {
          await this.repository.updateAssessmentCategory({id: other.id, is_exam: isExam})
        }
      }
      try {
        await mark(false)
        return await save()
      } catch (error) {
        const hasExam = async () =>
          (await this.repository.loadAssessmentCategories()).some(category => category.is_exam)
        // Without a connection this cannot be undone; the list then shows that there is no exam.
        await hasExam()
          .then(isThere => (isThere ? undefined : mark(true)))
          .catch(() => {})
        void this.reload('categories')
        throw error
      }
    }, 'categories')
  }

  deleteAssessmentCategory(id: string) {
    return this.remove(() => this.repository.deleteAssessmentCategory(id), 'categories')
  }

  reorderAssessmentCategory(from: number, to: number) {
    const {changed, renumber} = renumbered(this.state.categories, from, to, 0)
    return this.showAndSave('categories', renumber, async () => {
      for (const {id, order} of changed) await this.repository.updateAssessmentCategory({id, order})
    })
  }

  openSubjectAssessments(subjectId: string, terms: TermWishes) {
    return this.load('subject', async () => {
      const subject = await this.subjects.getSubject(subjectId)
      // When the subject is loaded again, the term that its teacher has chosen stays.
      if (!this.state.loads.assessments) {
        void this.#loadTerm(subjectId, subject.terms.length > 1 ? termFor(subject, terms) : undefined)
      }
      return subject
    })
  }

  selectAssessmentTerm(termId: string): void {
    const {subject} = this.state
    if (subject && termId !== this.state.termId) void this.#loadTerm(subject.id, termId)
  }

  #loadTerm(subjectId: string, termId: string | undefined) {
    this.emit({termId})
    return Promise.all([
      this.loadPages(
        'assessments',
        (...page) => this.repository.loadAssessmentsPage(subjectId, termId, ...page),
        termId,
      ),
      this.load('series', () => this.repository.loadAssessmentSeries(subjectId, termId), termId),
    ])
  }

  /** Loads all that the form of an assessment shows besides the assessment. */
  loadAssessmentFormPrereqs(subjectId: string, termId: string | undefined) {
    const {subject} = this.state
    const scaleId = subject?.grading_method === 'DESCRIPTIVE' && subject.descriptive_scale_template_id
    return Promise.all([
      this.loadAssessmentSetup(),
      this.load('levels', async () => (scaleId ? this.scales.fetchLevels(scaleId) : [])),
      this.load('weighed', async () => [
        ...(await this.repository.loadAllAssessments(subjectId, termId)),
        ...(await this.repository.loadAssessmentSeries(subjectId, termId)),
      ]),
    ])
  }

  /** A term's recurring assessments, or the latest of the others. */
  async listAssessments(
    subjectId: string,
    termId: string | undefined,
    isRecurring: boolean,
  ): Promise<readonly (AssessmentItem | AssessmentSeriesItem)[]> {
    return isRecurring
      ? this.repository.loadAssessmentSeries(subjectId, termId)
      : (await this.repository.loadAssessmentsPage(subjectId, termId, 0)).items
  }

  createAssessment(assessment: AssessmentCreateInput) {
    return this.change(() => this.repository.createAssessment(assessment), 'assessments')
  }

  updateSingleAssessment(assessment: AssessmentUpdateInput) {
    return this.change(() => this.repository.updateAssessment(assessment), 'assessments')
  }

  deleteAssessment(id: string, clearGrades: boolean) {
    return this.remove(() => this.repository.deleteAssessment(id, clearGrades), 'assessments')
  }

  createAssessmentSeries(series: AssessmentSeriesCreateInput) {
    return this.change(() => this.repository.createAssessmentSeries(series), 'series')
  }

  updateAssessmentSeries(series: AssessmentSeriesUpdateInput) {
    return this.change(() => this.repository.updateAssessmentSeries(series), 'series')
  }

  /** The assessment's marks become the first session. Its other changes are saved before. */
  convertAssessmentToSeries(
    assessment_id: string,
    rotation_size: number | undefined,
    changes: Omit<AssessmentUpdateInput, 'id'> | undefined,
  ) {
    return this.change(
      async () => {
        if (changes) await this.repository.updateAssessment({id: assessment_id, ...changes})
        try {
          return await this.repository.convertAssessmentToSeries({assessment_id, rotation_size})
        } catch (error) {
          if (changes) void this.reload('assessments')
          throw error
        }
      },
      'assessments',
      'series',
    )
  }

  deleteAssessmentSeries(id: string) {
    return this.remove(() => this.repository.deleteAssessmentSeries(id), 'series')
  }
}
