import {changedList} from '#/components/changedList'
import {RichTextController} from '#/components/rich-text/RichTextController'
import {ComposerLookupsCubit} from '#/features/announcement-composer/ComposerLookupsCubit'
import {
  type ComposedAnnouncement,
  changesOf,
  createInputOf,
  problemOf,
  targetInputOf,
} from '#/features/announcement-composer/composerRequests'
import {
  type ComposerContext,
  chooseSubject,
  setPostType,
  targetSubjectSections,
} from '#/features/announcement-composer/composerRules'
import {
  applyPastAnnouncement,
  applyTemplate,
  type ComposerPresets,
  newAnnouncement,
  type Unavailable,
} from '#/features/announcement-composer/composerStart'
import {
  type AnnouncementComposerState,
  composerStateOf,
  initialComposerState,
  sectionChoice,
  subjectChoice,
} from '#/features/announcement-composer/composerState'
import type {AnnouncementTemplateItem} from '#/features/announcement-templates/NotificationTemplatesCubit'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import type {AnnouncementAuditListItems} from '#/features/announcements/operations.generated'
import {type AvailablePostTypes, AvailablePostTypesCubit} from '#/features/post-types/AvailablePostTypesCubit'
import {builtInPostTypeOrder} from '#/features/post-types/builtInPostTypes'
import {isStudentOnlyPostType, type TargetChoice} from '#/features/post-types/targetScopes'
import {AcademicRepository} from '#/school/academic/AcademicRepository'
import {
  AttachmentUploadCubit,
  type ExistingAttachment,
  galleryFileIds,
  isBusy,
  isLost,
  keptFiles,
  uploadedFileIds,
} from '#/school/files/AttachmentUploadCubit'
import {type SubjectOfGrade, teacherSectionsForSubject} from '#/school/subjects/teacherSubjects'
import {SessionCubit} from '#/session/SessionCubit'
import {isCurrentUserTeacher, isGeneralSupervisorSession} from '#/session/SessionState'
import {onSchoolClock} from '#/session/schoolClock'
import {schoolNow} from '#/session/schoolNow'
import {sendOrFind} from '#/session/sendOrFind'
import {Unsent} from '#/session/Unsent'
import {service} from '#/shell/service'
import type {TextKey} from '#/shell/texts/Texts'
import {equalValues} from '#/state/equalValues'
import {LoadingHolder} from '#/state/LoadingHolder'

type Draft = AnnouncementComposerState
type Add = (create: () => Promise<AnnouncementDetails>) => Promise<AnnouncementDetails>

interface WrittenAnnouncement {
  readonly draft: Draft
  readonly body: string | undefined
  readonly files: readonly ExistingAttachment[]
}

/** By the id of an edited announcement, which is not kept; new ones have none. */
export const unsentAnnouncements = new Unsent<string | undefined, WrittenAnnouncement>('announcement', 7)

/** One announcement while it is written or changed. */
export class AnnouncementComposerCubit extends LoadingHolder<{readonly draft: Draft}> {
  readonly bodyController = new RichTextController()
  readonly attachments = new AttachmentUploadCubit()
  readonly types = new AvailablePostTypesCubit()
  readonly lookups: ComposerLookupsCubit
  /** The announcement before the user changed it. */
  #opened: ComposedAnnouncement
  readonly #openedBody
  /** The text that is kept in case the program ends. */
  readonly unsent

  constructor(
    readonly edited: AnnouncementDetails | undefined,
    presets: ComposerPresets = {},
    resumedKey?: string,
    private readonly announcements = service(AnnouncementsRepository),
    private readonly academic = service(AcademicRepository),
    private readonly session = service(SessionCubit),
  ) {
    super({draft: edited ? composerStateOf(edited) : newAnnouncement(presets, session.state)})
    this.lookups = new ComposerLookupsCubit(edited)
    for (const part of [this.bodyController, this.attachments, this.types, this.lookups])
      this.own(() => part.close())
    if (edited) this.#showContent(edited)
    this.#openedBody = this.bodyController.state
    this.#opened = this.#composed
    this.lookups.listen(() => this.#takeUpAnswers())
    void this.types.reload()
    this.lookups.loadSchool()
    this.unsent = unsentAnnouncements.begin(edited?.id, resumedKey)
    this.#takeUpUnsent()
    this.lookups.follow(this.state.draft)
    if (presets.subjectId && !this.unsent.found)
      void this.#loadSubjectSections(change => this.#settle(change))
    this.#keepWhileUnsent()
  }

  get context(): ComposerContext {
    return {session: this.session.state, edited: this.edited}
  }

  /** Whether leaving now would lose something. */
  get hasChanges(): boolean {
    const {state} = this.attachments
    const body = this.bodyController.state
    return !(
      body.text === this.#openedBody.text &&
      equalValues(body.attrs, this.#openedBody.attrs) &&
      equalValues(this.state.draft, this.#opened.state) &&
      equalValues(
        state.drafts.map(({fileId}) => fileId),
        this.#opened.fileIds,
      ) &&
      equalValues(galleryFileIds(state), this.#opened.galleryFileIds)
    )
  }

  get hasText(): boolean {
    return (this.state.draft.title + this.bodyController.state.text).trim() !== ''
  }

  /** What keeps the announcement from being sent. */
  get problem(): TextKey | undefined {
    const problem = problemOf(this.state.draft, this.edited, this.session.state, new Date(schoolNow()))
    if (problem) return problem
    if (isBusy(this.attachments.state)) return 'notif.attach.busy'
    return this.attachments.state.drafts.some(isLost) ? 'attach.failed' : undefined
  }

  edit(change: (draft: Draft, context: ComposerContext) => Draft): void {
    const draft = change(this.state.draft, this.context)
    this.emit({draft})
    this.lookups.follow(draft)
    const isPrivate = isStudentOnlyPostType(draft.postType)
    const isMarked = this.attachments.state.drafts.some(({inGallery}) => inGallery)
    if (isPrivate && isMarked) this.attachments.setAllInGallery(false)
  }

  set(fields: Partial<Draft>): void {
    this.edit(draft => ({...draft, ...fields}))
  }

  setPostType(value: string): void {
    const {postType: before} = this.state.draft
    this.edit((draft, context) => setPostType(draft, value, context))
    const {postType} = this.state.draft
    if (postType === 'ACTIVITY' && postType !== before) this.attachments.setAllInGallery(true)
  }

  async chooseSubject(subject: SubjectOfGrade | undefined): Promise<void> {
    this.edit((draft, context) => chooseSubject(draft, subject, context))
    if (subject) await this.#loadSubjectSections(change => this.edit(change))
  }

  applyTemplate(template: AnnouncementTemplateItem): Unavailable {
    const {state, unavailable} = applyTemplate(this.state.draft, template, this.context, this.#writable)
    this.bodyController.loadMarkup(template.body)
    this.edit(() => state)
    return unavailable
  }

  applyPastAnnouncement(post: AnnouncementDetails): Unavailable {
    const {state, unavailable} = applyPastAnnouncement(this.state.draft, post, this.context, {
      types: this.#writable,
      assessmentCategories: this.lookups.state.assessmentCategories,
      today: onSchoolClock(),
    })
    this.#showContent(post)
    this.edit(() => state)
    return unavailable
  }

  /** Whether this person may write announcements of the chosen type, as far as that is known. */
  get mayWriteType(): boolean {
    const {postType, customPostTypeId: customId} = this.state.draft
    const {builtIn, custom} = this.#writable
    return customId ? custom.some(({id}) => id === customId) : builtIn.some(type => type === postType)
  }

  /** The types that this person may write; until that is known, all that every school has. */
  get #writable(): AvailablePostTypes {
    return this.types.state.value ?? {builtIn: builtInPostTypeOrder, custom: []}
  }

  /** Sends the announcement, or its changes. `add` is the form's, which looks for one whose answer was lost. */
  async save(add: Add): Promise<AnnouncementDetails | undefined> {
    const session = this.session.state
    const {edited} = this
    if (!edited) {
      const input = createInputOf(this.#composed, session)
      const sent = await this.change(() => add(() => this.announcements.createAnnouncement(input)))
      // The page may have completed its fields meanwhile: they would be kept as an unfinished announcement.
      this.unsent.giveUp()
      return sent
    }
    const [opened, own] = [this.#opened, this.#composed]
    const changes = changesOf(opened, own, edited, session)
    if (!changes) return undefined
    const update = async () => {
      const {attachment_file_ids} = changes
      const now = attachment_file_ids && composedOf(await this.announcements.getAnnouncement(edited.id))
      const files = now && {
        attachment_file_ids: changedList(opened.fileIds, own.fileIds, now.fileIds),
        gallery_file_ids: changedList(opened.galleryFileIds, own.galleryFileIds, now.galleryFileIds),
      }
      return this.announcements.updateAnnouncement({id: edited.id, ...changes, ...files})
    }
    return this.change(() => (changes.resend_notification ? this.#notifyOnce(edited.id, update) : update()))
  }

  /** For an announcement that had gone out before its change was saved. */
  notifyAgain(id: string): Promise<unknown> {
    const update = () => this.announcements.updateAnnouncement({id, resend_notification: true})
    return this.change(() => this.#notifyOnce(id, update))
  }

  /** Where the answer is lost, the log of changes tells whether parents were notified, to users who may read it. */
  async #notifyOnce(id: string, update: () => Promise<unknown>): Promise<undefined> {
    const userId = this.session.state.user?.id
    await sendOrFind<unknown, AnnouncementAuditListItems>(
      update,
      () => this.announcements.loadAnnouncementAuditLog(id),
      ({action, actor}) => action === 'RESEND' && actor?.id === userId,
    )
  }

  async listSent(): Promise<readonly AnnouncementDetails[]> {
    return (await this.announcements.loadSentAnnouncements({}, 0)).items
  }

  /** Whether an announcement has all that is written here, and the same audience. */
  isSame(sent: AnnouncementDetails): boolean {
    const session = this.session.state
    const inputs = [composedOf(sent), this.#composed].map(one => JSON.stringify(createInputOf(one, session)))
    return inputs[0] === inputs[1]
  }

  #takeUpUnsent(): void {
    const {found} = this.unsent
    if (!found) return
    // The device keeps no undefined values, and an update may have brought further fields.
    this.emit({draft: {...initialComposerState, ...found.draft}})
    this.bodyController.loadMarkup(found.body)
    this.attachments.seedExisting(found.files)
  }

  #keepWhileUnsent(): void {
    const {unsent} = this
    const keep = () => {
      // Nobody writes during a save: a change of the state is the server's answer, and not to be sent.
      if (this.state.saving) return
      const files = keptFiles(this.attachments.state)
      const {title, selectedStudents} = this.state.draft
      const text = title.trim() || this.bodyController.state.text.trim() || files[0]?.name
      const name = text && [text, ...selectedStudents.map(({label}) => label)].join(' · ')
      const read = () => ({draft: this.state.draft, body: this.#composed.body, files})
      unsent.keep(() => (name ? read() : undefined), name)
    }
    if (!this.edited) {
      for (const part of [this, this.bodyController, this.attachments]) this.own(part.listen(keep))
    }
    this.own(() => unsent.close())
  }

  get #composed(): ComposedAnnouncement {
    const {state} = this.attachments
    return {
      state: this.state.draft,
      body: this.bodyController.toMarkup(),
      fileIds: uploadedFileIds(state),
      galleryFileIds: galleryFileIds(state),
    }
  }

  #showContent({body, attachments}: AnnouncementDetails): void {
    this.bodyController.loadMarkup(body)
    this.attachments.seedExisting(
      attachments.map(({file_id, in_gallery, file}) => ({
        fileId: file_id,
        name: file?.filename ?? '',
        mimeType: file?.mime_type ?? '',
        inGallery: in_gallery,
      })),
    )
  }

  /** Completes the page's fields, which then do not count as changed by the user. */
  #settle(change: (draft: Draft, context: ComposerContext) => Draft): void {
    this.#opened = {...this.#opened, state: change(this.#opened.state, this.context)}
    this.edit(change)
  }

  #takeUpAnswers(): void {
    const {assessmentCategories, subject} = this.lookups.state
    const {assessmentCategoryId, subjectGradeId, selectedSubjects} = this.state.draft
    const [usual] = assessmentCategories
    if (!assessmentCategoryId && usual) {
      this.#settle(draft => ({...draft, assessmentCategoryId: draft.assessmentCategoryId ?? usual.id}))
    }
    if (subject?.grade && !subjectGradeId && selectedSubjects[0]?.id === subject.id) {
      const {grade} = subject
      const named = {selectedSubjects: [subjectChoice({...subject, grade})]}
      this.#settle(draft => ({...draft, ...named, subjectGradeId: grade.id, subjectGradeName: grade.name}))
    }
  }

  /** Writes to the sections in which the subject is taught, unless the user has chosen others meanwhile. */
  async #loadSubjectSections(edit: (change: (draft: Draft, context: ComposerContext) => Draft) => void) {
    const before = JSON.stringify(targetInputOf(this.state.draft))
    const sections = await this.#sectionsOfSubject().catch(() => undefined)
    if (!sections || this.isClosed || JSON.stringify(targetInputOf(this.state.draft)) !== before) return
    edit((draft, context) => targetSubjectSections(draft, sections, context))
  }

  async #sectionsOfSubject(): Promise<readonly TargetChoice[] | undefined> {
    const {selectedSubjects, subjectGradeId: grade_id, subjectGradeName: name = ''} = this.state.draft
    const session = this.session.state
    if (isCurrentUserTeacher(session)) {
      return teacherSectionsForSubject(session.teacherAssignments, selectedSubjects[0]!.id).map(sectionChoice)
    }
    if (isGeneralSupervisorSession(session)) return []
    if (!grade_id) return undefined
    const academic_year_id = session.currentAcademicYearId
    const sections = await this.academic.loadSections({grade_id, academic_year_id})
    return sections.map(section => sectionChoice({...section, grade: {name}}))
  }
}

/** An announcement of the school as this page would hold it. */
const composedOf = (post: AnnouncementDetails): ComposedAnnouncement => ({
  state: composerStateOf(post),
  body: post.body ?? undefined,
  fileIds: post.attachments.map(({file_id}) => file_id),
  galleryFileIds: post.attachments.flatMap(({file_id, in_gallery}) => (in_gallery ? file_id : [])),
})
