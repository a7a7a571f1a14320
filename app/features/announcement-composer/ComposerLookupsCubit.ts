import {
  buildSlotSuggestions,
  type SlotSuggestion,
} from '#/features/announcement-composer/buildSlotSuggestions'
import {targetInputOf} from '#/features/announcement-composer/composerRequests'
import {hasNoAudience, isLocked, targetsComplete} from '#/features/announcement-composer/composerRules'
import type {AnnouncementComposerState} from '#/features/announcement-composer/composerState'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import type {AnnouncementAudiencePreview} from '#/features/announcements/operations.generated'
import {AssessmentSetupRepository} from '#/features/assessments/AssessmentSetupRepository'
import type {AssessmentCategory} from '#/features/assessments/records'
import {ParentHomeModulesRepository} from '#/features/parent-home/ParentHomeModulesRepository'
import {AcademicRepository} from '#/school/academic/AcademicRepository'
import type {SubjectItem} from '#/school/subjects/SubjectItem'
import {SubjectsRepository} from '#/school/subjects/SubjectsRepository'
import {TimetableRepository} from '#/school/timetable/TimetableRepository'
import {SessionCubit} from '#/session/SessionCubit'
import {mayOpen} from '#/shell/mayOpen'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface ComposerLookupsState {
  /** A school that only manages its buses here may have none. */
  readonly hasGrades: boolean
  readonly assessmentCategories: readonly AssessmentCategory[]
  /** Parents have a page for the school's achievements. */
  readonly achievementsModuleVisible: boolean
  /** The chosen subject, where the page only had its id. */
  readonly subject: SubjectItem | undefined
  /** The kinds of assessment that the chosen subject has this term; undefined while they are not known. */
  readonly subjectCategoryIds: ReadonlySet<string> | undefined
  /** The lessons of the chosen subject in the chosen section. */
  readonly slotSuggestions: readonly SlotSuggestion[]
  /** Undefined while the audience is not known. */
  readonly audience: AnnouncementAudiencePreview | undefined
}

/** In milliseconds: somebody who taps on has not finished choosing. */
const choosingTime = 400

/** Looks up the server's records for an announcement that is being written. It can be written without them. */
export class ComposerLookupsCubit extends LoadingHolder<ComposerLookupsState> {
  /** What each part was last loaded for, such as the ids of grades. */
  readonly #keys = new Map<keyof ComposerLookupsState, string>()

  constructor(
    private readonly edited: AnnouncementDetails | undefined,
    private readonly announcements = service(AnnouncementsRepository),
    private readonly assessments = service(AssessmentSetupRepository),
    private readonly subjects = service(SubjectsRepository),
    private readonly timetable = service(TimetableRepository),
    private readonly parentHome = service(ParentHomeModulesRepository),
    private readonly academic = service(AcademicRepository),
    private readonly session = service(SessionCubit),
  ) {
    super({
      hasGrades: session.state.schoolManagementEnabled,
      assessmentCategories: [],
      achievementsModuleVisible: true,
      subject: undefined,
      subjectCategoryIds: undefined,
      slotSuggestions: [],
      audience: undefined,
    })
  }

  loadSchool(): void {
    if (!this.state.hasGrades)
      void this.load('hasGrades', async () => (await this.academic.loadGrades()).length > 0)
    void this.load('assessmentCategories', () => this.assessments.loadAssessmentCategories())
    void this.load('achievementsModuleVisible', () => this.parentHome.hasAchievements())
  }

  /** Loads the parts that the announcement needs by now, each of them once. */
  follow(draft: AnnouncementComposerState): void {
    const {state: session} = this.session
    const {currentTermId: termId} = session
    const subjectId = draft.selectedSubjects.length === 1 ? draft.selectedSubjects[0]!.id : undefined
    const sectionId = draft.selectedSections.length === 1 ? draft.selectedSections[0]!.id : undefined

    this.#lookUp('subject', subjectId && !draft.subjectGradeId && subjectId, undefined, () =>
      this.subjects.getSubject(subjectId!),
    )
    const seesAssessments = subjectId && mayOpen('/supervisor/assessments', session)
    this.#lookUp('subjectCategoryIds', seesAssessments && `${subjectId}|${termId}`, undefined, async () => {
      const [single, recurring] = await Promise.all([
        this.assessments.loadAllAssessments(subjectId!, termId),
        this.assessments.loadAssessmentSeries(subjectId!, termId),
      ])
      return new Set([...single, ...recurring].map(({assessment_category_id: kind}) => kind))
    })
    const seesLessons = subjectId && sectionId && termId && mayOpen('/supervisor/timetable', session)
    const lessons = seesLessons && `${sectionId}|${subjectId}|${termId}`
    this.#lookUp('slotSuggestions', lessons, [], async () => {
      const slots = await this.timetable.loadSectionSlots(sectionId!, {termId})
      return buildSlotSuggestions(slots, subjectId!, this.session.state)
    })
    this.#scheduleAudiencePreview(draft)
  }

  #scheduleAudiencePreview(draft: AnnouncementComposerState): void {
    const input = targetInputOf(draft)
    const isAsked = targetsComplete(draft) && !hasNoAudience(draft) && !isLocked(this.edited)
    const key = isAsked && JSON.stringify(input)
    this.#lookUp('audience', key, undefined, async () => {
      await new Promise(resolve => setTimeout(resolve, choosingTime))
      const isWanted = !this.isClosed && this.#keys.get('audience') === key
      return isWanted ? this.announcements.audiencePreview(input) : undefined
    })
  }

  /** Loads a part when its key is another one; without a key the part is empty. */
  #lookUp<Part extends keyof ComposerLookupsState>(
    part: Part,
    key: string | false | undefined,
    nothing: ComposerLookupsState[Part],
    ask: () => Promise<ComposerLookupsState[Part]>,
  ): void {
    if ((this.#keys.get(part) ?? '') === (key || '')) return
    this.#keys.set(part, key || '')
    void this.load(part, key ? ask : async () => nothing, key || '')
  }
}
