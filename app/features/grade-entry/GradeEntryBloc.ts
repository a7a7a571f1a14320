import {AssessmentSetupRepository} from '#/features/assessments/AssessmentSetupRepository'
import type {AssessmentItem, AssessmentSeriesItem} from '#/features/assessments/records'
import {GradeEntryRepository} from '#/features/grade-entry/GradeEntryRepository'
import {marksByStudent, studentsNotStored} from '#/features/grade-entry/marks'
import type {StudentGradeBatchSave} from '#/features/grade-entry/operations.generated'
import type {
  GradeSaveRow,
  SeriesSession,
  SessionOccurrence,
  StudentGradeRecord,
} from '#/features/grade-entry/records'
import {DescriptiveScaleRepository} from '#/school/scales/DescriptiveScaleRepository'
import type {DescriptiveScaleLevelItem} from '#/school/scales/records'
import type {StudentSummary} from '#/school/students/records'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {type SubjectItem, type TermWishes, termFor} from '#/school/subjects/SubjectItem'
import {SubjectsRepository} from '#/school/subjects/SubjectsRepository'
import {ApiException, AppException, mayHaveArrived} from '#/session/AppException'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {equalValues} from '#/state/equalValues'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The subject, section and assessment of the marks. */
interface GradeEntryPlace extends TermWishes {
  readonly subjectId: string
  readonly sectionId: string | undefined
}

interface SessionDay {
  readonly series_id: string
  readonly section_id: string
  /** The school's today without it. */
  readonly date?: string | undefined
}

/** A single assessment by its id, or one day of a series. */
export type MarkedAs = string | (SessionDay & {readonly date: string})

interface SavedGrades {
  /** The students whose mark was not stored. */
  readonly notStored: readonly string[]
  readonly max: number | undefined
}

interface GradeEntryState {
  /** The subject with the levels in which it is marked, if it is. */
  readonly subject: SubjectItem | undefined
  readonly levels: readonly DescriptiveScaleLevelItem[]
  readonly termId: string | undefined
  readonly students: readonly StudentSummary[]
  readonly assessments: readonly AssessmentItem[]
  readonly series: readonly AssessmentSeriesItem[]
  /** The single assessment whose marks are in `grades`. */
  readonly assessmentId: string | undefined
  /** The marks of that assessment in all sections; or of the subject's term. */
  readonly grades: readonly StudentGradeRecord[]
  readonly session: SeriesSession | undefined
  /** The days of the chosen series with at least one mark. */
  readonly occurrences: readonly SessionOccurrence[]
}

/** Keeps the same object where nothing has changed: drawing a class anew holds up the typing on an old phone. */
const unlessSame = <Value>(shown: Value, loaded: Value): Value =>
  equalValues(shown, loaded) ? shown : loaded

/** A colleague has deleted the assessment whose marks are being entered. */
export class AssessmentDeletedException extends AppException {}

/** All data for entering marks: a subject's assessments and marks, and the students of a section. */
export class GradeEntryBloc extends LoadingHolder<GradeEntryState> {
  /** Call it when a mark is typed: a colleague may have entered another since the class was opened. */
  readonly lookAgain = this.reloader('grades', 'session')

  constructor(
    private readonly grades = service(GradeEntryRepository),
    private readonly assessments = service(AssessmentSetupRepository),
    private readonly subjects = service(SubjectsRepository),
    private readonly scales = service(DescriptiveScaleRepository),
    private readonly students = service(StudentsRepository),
  ) {
    super({
      subject: undefined,
      levels: [],
      termId: undefined,
      students: [],
      assessments: [],
      series: [],
      assessmentId: undefined,
      grades: [],
      session: undefined,
      occurrences: [],
    })
  }

  start({subjectId, sectionId, ...terms}: GradeEntryPlace) {
    void this.load('students', async () =>
      sectionId
        ? (await this.students.listAllStudents({section_id: sectionId})).filter(({user_id}) => user_id)
        : [],
    )
    // Nearly every subject is taught in the wanted term: its assessments are loaded together with the subject.
    const likely = terms.termId ?? terms.currentTermId
    if (likely) void this.#loadTerm(subjectId, likely)
    return this.load('subject', async () => {
      const subject = await this.subjects.getSubject(subjectId)
      void this.#loadLevels(subject)
      const termId = termFor(subject, terms)
      if (!likely || termId !== this.state.termId) void this.#loadTerm(subjectId, termId)
      return subject
    })
  }

  #loadLevels({grading_method, descriptive_scale_template_id: scaleId}: SubjectItem) {
    const isDescriptive = grading_method === 'DESCRIPTIVE' && scaleId
    return this.load('levels', async () => (isDescriptive ? this.scales.fetchLevels(scaleId) : []))
  }

  /** Nothing without a subject, or for the term that is shown. */
  selectGradeEntryTerm(termId: string): void {
    const {subject} = this.state
    if (subject && termId !== this.state.termId) void this.#loadTerm(subject.id, termId)
  }

  async #loadTerm(subjectId: string, termId: string | undefined) {
    this.emit({termId})
    await Promise.all([
      this.load('assessments', () => this.assessments.loadAllAssessments(subjectId, termId), termId),
      this.load('series', () => this.assessments.loadAssessmentSeries(subjectId, termId, false), termId),
    ])
  }

  selectGradeEntryAssessment(subject_id: string, assessment_id: string) {
    this.emit({assessmentId: assessment_id})
    const request = async () =>
      unlessSame(this.state.grades, await this.grades.loadStudentGrades({subject_id, assessment_id}))
    return this.load('grades', request, assessment_id)
  }

  /** All marks of a subject in a term. */
  loadSubjectTermGrades(subject_id: string, term_id: string | undefined) {
    return this.load(
      'grades',
      () => this.grades.loadStudentGrades({subject_id, term_id}),
      `${subject_id} ${term_id}`,
    )
  }

  loadSeriesSession({series_id, section_id, date}: SessionDay) {
    let day = date
    const request = async () => {
      const session = await this.grades.loadSeriesSession({series_id, section_id, date: day})
      // Loaded again after midnight, the page keeps the session whose marks are being entered.
      day = session.date
      return unlessSame(this.state.session, session)
    }
    return this.load('session', request, `${series_id} ${section_id} ${date}`)
  }

  loadSessionDays(seriesId: string, sectionId: string) {
    const request = () => this.grades.listSeriesOccurrences(seriesId, sectionId)
    return this.load('occurrences', request, `${seriesId} ${sectionId}`)
  }

  /** Nothing is stored when one of the marks is refused. Answers with the maximum out of which they count. */
  async saveGrades(markedAs: MarkedAs, rows: readonly GradeSaveRow[]): Promise<SavedGrades> {
    const isSingle = typeof markedAs === 'string'
    const {grades, assessment} = await this.change(
      async () => {
        const place = isSingle ? {assessment_id: markedAs} : {series_session: markedAs}
        const saved = await this.grades.saveGradeBatch({...place, grades: rows}).catch(async error => {
          // A student who has left the class would keep the others' marks from being saved, as would a deleted level.
          if (error instanceof ApiException) {
            void this.reload(isSingle ? 'students' : 'session')
            void this.fetchAgain('levels')
              .then(levels => this.emit({levels}))
              .catch(() => {})
          }
          if (isSingle && mayHaveArrived(error)) void this.reload('grades')
          if (error instanceof ApiException && error.isNotFound && (await this.#isGone(markedAs))) {
            throw new AssessmentDeletedException(translate('gradeEntry.assessmentDeleted'))
          }
          throw error
        })
        this.#showSaved(markedAs, saved)
        // The answer holds all marks. One to an earlier request must not take its place.
        if (isSingle && this.state.loads.grades?.status === 'loading') void this.reload('grades')
        return saved
      },
      ...(isSingle ? [] : (['session', 'occurrences'] as const)),
    )
    return {notStored: studentsNotStored(rows, marksByStudent(grades)), max: assessment?.max_score}
  }

  /** Whether a colleague has deleted the assessment or series. */
  async #isGone(markedAs: MarkedAs): Promise<boolean> {
    const {subject, termId} = this.state
    const [id, list] =
      typeof markedAs === 'string'
        ? [markedAs, this.assessments.loadAllAssessments(subject!.id, termId)]
        : [markedAs.series_id, this.assessments.loadAssessmentSeries(subject!.id, termId)]
    const left: readonly {readonly id: string}[] | undefined = await list.catch(() => undefined)
    return left !== undefined && !left.some(one => one.id === id)
  }

  /** Unless another assessment has been chosen by now. */
  #showSaved(markedAs: MarkedAs, {grades, assessment}: StudentGradeBatchSave) {
    const {session, assessmentId, assessments} = this.state
    if (typeof markedAs === 'string') {
      // The office may have corrected the maximum meanwhile.
      this.emit({assessments: assessments.map(one => (one.id === markedAs ? {...one, ...assessment} : one))})
      if (assessmentId === markedAs) this.emit({grades})
    } else if (
      session?.series.id === markedAs.series_id &&
      session.section_id === markedAs.section_id &&
      session.date === markedAs.date
    ) {
      this.emit({session: {...session, grades}})
    }
  }

  deleteSessionDay({id, graded_count}: SessionOccurrence) {
    const remove = () => this.grades.deleteSeriesOccurrence(id, graded_count > 0)
    return this.remove(remove, 'occurrences', 'session')
  }
}
