import {beforeEach, expect, test, vi} from 'vitest'
import {
  AnnouncementComposerCubit,
  unsentAnnouncements,
} from '#/features/announcement-composer/AnnouncementComposerCubit'
import {addTarget, chooseScope} from '#/features/announcement-composer/composerRules'
import {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import type {AnnouncementCreateInput} from '#/features/announcements/operations.generated'
import {post} from '#/features/announcements/testPost'
import {AssessmentSetupRepository} from '#/features/assessments/AssessmentSetupRepository'
import {ParentHomeModulesRepository} from '#/features/parent-home/ParentHomeModulesRepository'
import {PostTypesRepository} from '#/features/post-types/PostTypesRepository'
import {preferences} from '#/platform/preferences'
import {AcademicRepository} from '#/school/academic/AcademicRepository'
import {SubjectsRepository} from '#/school/subjects/SubjectsRepository'
import {TimetableRepository} from '#/school/timetable/TimetableRepository'
import {AppException} from '#/session/AppException'
import {SessionCubit} from '#/session/SessionCubit'
import type {SessionUser} from '#/session/SessionState'
import {provideService, service} from '#/shell/service'

vi.mock('#/shell/theme/fonts', () => ({}))
vi.mock('#/platform/lifecycle', () => ({lifecycle: {listen: () => () => {}}}))

const audiencePreview = vi.fn(async () => ({student_count: 30, parent_count: 50, requires_approval: false}))
const createAnnouncement = vi.fn(async () => post({}))
const getAnnouncement = vi.fn(async () => post({}))
const updateAnnouncement = vi.fn(async () => post({}))
const loadAnnouncementAuditLog = vi.fn(async (): Promise<readonly object[]> => [])
const grade = {id: 'g5', name: 'Grade 5'}
const section = {id: '5a', name: 'A'}
let answerSections: (sections: readonly object[]) => void

const provide = (type: new () => unknown, fake: object) => provideService(type, fake as never)

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  for (const key of preferences.keys()) preferences.remove(key).catch(() => {})
  provide(AnnouncementsRepository, {
    audiencePreview,
    createAnnouncement,
    getAnnouncement,
    updateAnnouncement,
    loadAnnouncementAuditLog,
  })
  provide(AcademicRepository, {loadSections: () => new Promise(resolve => (answerSections = resolve))})
  provide(AssessmentSetupRepository, {
    loadAssessmentCategories: async () => [{id: 'oral'}, {id: 'exam'}],
    loadAllAssessments: async () => [],
    loadAssessmentSeries: async () => [{assessment_category_id: 'oral'}],
  })
  provide(SubjectsRepository, {getSubject: async (id: string) => ({id, name: 'Maths', grade})})
  provide(TimetableRepository, {loadSectionSlots: async () => []})
  provide(ParentHomeModulesRepository, {list: async () => []})
  provide(PostTypesRepository, {listTypes: async () => [], listPostTypeSettings: async () => []})
  provideService(SessionCubit, new SessionCubit())
  service(SessionCubit).reset({user: {role: 'SUPERVISOR'} as SessionUser})
})

const filesOf = (marks: {readonly [file: string]: boolean}) =>
  Object.entries(marks).map(([file_id, in_gallery]) => ({
    file_id,
    in_gallery,
    file: {mime_type: 'image/jpeg'},
  }))

const photo = (fileId: string, inGallery = false) => ({fileId, name: '', mimeType: 'image/jpeg', inGallery})

/** As its page does it. */
const save = (composer: AnnouncementComposerCubit) =>
  composer.unsent.send(() => composer.save(create => create()))

const settled = () => vi.advanceTimersByTimeAsync(1000)

test('what the page looks up by itself is no change of the user’s', async () => {
  const composer = new AnnouncementComposerCubit(undefined, {type: 'ASSESSMENT', subjectId: 'm'})
  await settled()
  expect(composer.state.draft).toMatchObject({
    assessmentCategoryId: 'oral',
    subjectGradeId: 'g5',
    selectedSubjects: [{id: 'm', label: 'Maths\u00A0—\u00A0Grade 5'}],
  })
  expect(composer.lookups.state.subjectCategoryIds).toEqual(new Set(['oral']))
  expect(composer.hasChanges).toBe(false)
  composer.bodyController.setValue({text: 'x', selection: undefined})
  expect(composer.hasChanges).toBe(true)
})

test('the school is not asked for assessments and lessons that the user may not see', async () => {
  const ask = vi.fn(async () => [])
  provide(AssessmentSetupRepository, {
    loadAssessmentCategories: async () => [],
    loadAllAssessments: ask,
    loadAssessmentSeries: ask,
  })
  provide(TimetableRepository, {loadSectionSlots: ask})
  service(SessionCubit).update({
    permissions: ['STUDENT_VIEW'],
    permissionsLoaded: true,
    currentTermId: 'term',
  })
  const composer = new AnnouncementComposerCubit(undefined, {type: 'ASSESSMENT', subjectId: 'm'})
  composer.edit(draft => addTarget(draft, 'SECTION', {id: '5a', label: 'A'}))
  await settled()
  expect(ask).not.toHaveBeenCalled()
})

test.each([
  ['all sections of a subject', undefined, ['5a']],
  ['whom the user has chosen meanwhile', {id: '5b', label: 'B'}, ['5b']],
])('an announcement about a subject goes to %s', async (_, chosen, sections) => {
  const composer = new AnnouncementComposerCubit(undefined)
  void composer.chooseSubject({gradeId: grade.id, gradeName: grade.name, subject: {id: 'm', name: 'Maths'}})
  if (chosen) composer.edit(draft => addTarget(draft, 'SECTION', chosen))
  answerSections([section])
  await settled()
  expect(composer.state.draft.selectedSections.map(({id}) => id)).toEqual(sections)
})

test('whom it reaches is asked once for a burst of taps, and each time that they change', async () => {
  const composer = new AnnouncementComposerCubit(undefined)
  for (const id of ['a', 'b', 'c']) composer.edit(draft => addTarget(draft, 'SECTION', {id, label: ''}))
  expect(composer.lookups.state.audience).toBeUndefined()
  await settled()
  expect(audiencePreview.mock.calls).toEqual([
    [expect.objectContaining({target_section_ids: ['a', 'b', 'c']})],
  ])
  expect(composer.lookups.state.audience).toMatchObject({student_count: 30})
  composer.set({title: 'Trip'})
  await settled()
  expect(audiencePreview).toHaveBeenCalledTimes(1)
})

test('a subject alone does not say which of its sections an announcement reaches', async () => {
  const composer = new AnnouncementComposerCubit(undefined, {subjectId: 'm'})
  composer.edit(draft => chooseScope(draft, 'SECTION'))
  await settled()
  expect(audiencePreview).not.toHaveBeenCalled()
})

test('an announcement that was opened and saved unchanged is not sent again', async () => {
  const composer = new AnnouncementComposerCubit(post({body: '\u2063*Thursday*', is_sent: true}))
  await settled()
  await save(composer)
  expect(updateAnnouncement).not.toHaveBeenCalled()
  composer.set({title: 'Sea'})
  await save(composer)
  expect(updateAnnouncement).toHaveBeenCalledWith({id: 'post', title: 'Sea'})
})

test('files that a colleague took out or added meanwhile stay so', async () => {
  const composer = new AnnouncementComposerCubit(
    post({attachments: filesOf({child: true, old: true, plan: false})} as never),
  )
  composer.attachments.seedExisting([photo('child', true), photo('plan'), photo('new', true)])
  getAnnouncement.mockResolvedValueOnce(
    post({attachments: filesOf({old: true, plan: true, other: false})} as never),
  )
  await save(composer)
  expect(updateAnnouncement).toHaveBeenCalledWith({
    id: 'post',
    attachment_file_ids: ['plan', 'other', 'new'],
    gallery_file_ids: ['plan', 'new'],
  })
})

test('photos are for the gallery once an activity is chosen, and never with what concerns single children', () => {
  const composer = new AnnouncementComposerCubit(undefined)
  composer.attachments.seedExisting([photo('a'), photo('b')])
  const marks = () => composer.attachments.state.drafts.map(({inGallery}) => inGallery)
  composer.setPostType('ACTIVITY')
  expect(marks()).toEqual([true, true])
  composer.attachments.setInGallery(composer.attachments.state.drafts[0]!.key, false)
  composer.setPostType('ACTIVITY')
  expect(marks()).toEqual([false, true])
  composer.applyTemplate({title: '', body: '', type: 'BEHAVIOR', target_scope: 'STUDENT'} as never)
  expect(marks()).toEqual([false, false])
})

test.each([
  ['RESEND', true],
  ['CONTENT_EDIT', false],
])(
  'after a lost answer the log of changes tells whether parents were notified: %s',
  async (action, isSaved) => {
    service(SessionCubit).reset({user: {id: 'huda', role: 'GENERAL_SUPERVISOR'} as SessionUser})
    updateAnnouncement.mockRejectedValueOnce(new AppException('Lost', {mayHaveArrived: true}))
    const created_at = new Date().toISOString()
    loadAnnouncementAuditLog.mockResolvedValue([{id: 'change', action, actor: {id: 'huda'}, created_at}])
    const composer = new AnnouncementComposerCubit(post({is_sent: true}))
    composer.set({resendNotification: true})
    const outcome = save(composer).then(
      () => true,
      () => false,
    )
    await vi.advanceTimersByTimeAsync(5000)
    expect(await outcome).toBe(isSaved)
  },
)

test.each([
  {type: 'TRIP', targetScope: 'SECTION', selectedSections: [{id: '5a', label: 'A'}], inEvents: true},
  {type: 'EVENT', targetScope: 'GRADE', selectedGrades: [grade, {id: 'g6'}].map(({id}) => ({id, label: ''}))},
  {type: 'REMINDER', targetScope: 'STUDENT', selectedStudents: [{id: 'rami', label: 'Rami'}]},
  {type: 'POLL', pollOptions: ['Sea', 'Hill'].map((label, key) => ({key, label}))},
  {type: 'GENERAL', scheduleLater: true, scheduledAt: '2026-03-06T09:00:00.000Z', place: ' Hall '},
] as const)('one whose answer was lost is known by all that it says: $type', async ({type, ...draft}) => {
  const composer = new AnnouncementComposerCubit(undefined, {type})
  composer.set({title: 'Trip ', eventDate: '2026-03-05', startTime: '09:05', ...draft})
  composer.bodyController.setValue({text: 'At ten', selection: undefined})
  composer.attachments.seedExisting([{fileId: 'plan', name: '', mimeType: '', inGallery: false}])
  await settled()
  await save(composer)
  const [[{attachment_file_ids, poll_options, ...input}]] = createAnnouncement.mock.calls as unknown as [
    [AnnouncementCreateInput],
  ]
  // The server's answer, which leaves out undefined values.
  const sent = post({
    ...JSON.parse(JSON.stringify(input)),
    attachments: attachment_file_ids!.map(file_id => ({file_id, in_gallery: false})),
    poll_options: (poll_options ?? []).map((label, sort_order) => ({id: label, label, sort_order})),
  })
  expect(composer.isSame(sent)).toBe(true)
  const others: readonly Partial<typeof sent>[] = [
    {title: 'Sea'},
    {body: null},
    {due_date: '2026-03-06'},
    {start_time: null},
    {location: 'Garden'},
    {target_scope: 'SUBJECT'},
    {attachments: []},
  ]
  for (const other of others) expect(composer.isSame({...sent, ...other})).toBe(false)
})

const sendAndLeave = async (composer: AnnouncementComposerCubit) => {
  const sending = save(composer)
  composer.close()
  await sending.catch(() => {})
}

const waiting = () => unsentAnnouncements.waiting(undefined)

test.each<[string, (composer: AnnouncementComposerCubit) => unknown, titles: readonly string[]]>([
  [
    'waits when it could not be sent after its page was left',
    composer => {
      createAnnouncement.mockRejectedValueOnce(new Error('no network'))
      return sendAndLeave(composer)
    },
    ['Trip'],
  ],
  [
    'waits when the session ran out',
    composer => {
      service(SessionCubit).reset({})
      composer.close()
    },
    ['Trip'],
  ],
  ['is gone once it was sent', sendAndLeave, []],
  [
    'is gone once it was sent, although the page has learned something meanwhile',
    async composer => {
      const sending = save(composer)
      composer.set({subjectGradeName: 'Grade 5'})
      await sending
      composer.close()
    },
    [],
  ],
  ['is gone when its writer gave it up', composer => composer.unsent.giveUp(), []],
])('what was written %s', async (_, leave, titles) => {
  const user = {id: 'huda', role: 'SUPERVISOR'} as SessionUser
  service(SessionCubit).reset({user})
  const composer = new AnnouncementComposerCubit(undefined, {type: 'TRIP'})
  composer.set({title: 'Trip'})
  await leave(composer)

  service(SessionCubit).reset({user})
  expect(waiting().map(({title}) => title)).toEqual(titles)
})

test('an announcement is new each time, and goes on with all of an earlier one when its writer wants that', async () => {
  const user = {id: 'huda', role: 'SUPERVISOR'} as SessionUser
  service(SessionCubit).reset({user})
  const composer = new AnnouncementComposerCubit(undefined, {type: 'TRIP'})
  composer.set({commentsMode: 'MODERATED'})
  await settled()
  expect(waiting(), 'nothing was written yet').toEqual([])
  composer.bodyController.setValue({text: 'At ten', selection: undefined})
  composer.attachments.seedExisting([{fileId: 'plan', name: 'plan.pdf', mimeType: '', inGallery: false}])
  composer.edit(draft => addTarget(draft, 'SECTION', {id: '5a', label: 'A'}))
  // The program has ended, and nobody has left the page.
  service(SessionCubit).reset({})
  service(SessionCubit).reset({user})

  const next = new AnnouncementComposerCubit(undefined, {type: 'WARNING'})
  expect([next.hasChanges, next.state.draft.postType]).toEqual([false, 'WARNING'])
  expect(waiting()).toMatchObject([{title: 'At ten'}])
  const resumed = new AnnouncementComposerCubit(undefined, {type: 'WARNING'}, waiting()[0]!.key)
  expect(resumed.state.draft).toEqual(composer.state.draft)
  expect(resumed.bodyController.state.text).toBe('At ten')
  expect(resumed.attachments.state.drafts).toMatchObject([{fileId: 'plan'}])
  for (const page of [composer, next, resumed]) page.close()
})
