import {expect, test, vi} from 'vitest'
import {
  type ComposedAnnouncement,
  changesOf,
  createInputOf,
  problemOf,
} from '#/features/announcement-composer/composerRequests'
import {newAnnouncement} from '#/features/announcement-composer/composerStart'
import {
  type AnnouncementComposerState,
  composerStateOf,
  pollOptionsOf,
} from '#/features/announcement-composer/composerState'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {post} from '#/features/announcements/testPost'
import {initialSessionState, type SessionUser} from '#/session/SessionState'

vi.mock('#/shell/theme/fonts', () => ({}))

type Fields = Partial<AnnouncementComposerState>

const session = {...initialSessionState, user: {role: 'SUPERVISOR'} as SessionUser}
const fresh = {...newAnnouncement({}, session), title: 'Trip'}
const now = new Date('2026-03-05T09:00:00Z')
const choices = (...ids: string[]) => ids.map(id => ({id, label: ''}))
const typed = (type: string, more: Fields = {}) => ({...newAnnouncement({type}, session), ...more})

test.each<[string | undefined, Fields]>([
  ['Title is required', {title: '  '}],
  ['behavior.sentiment.required', typed('BEHAVIOR', {title: 'x'})],
  ['poll.options.required', typed('POLL', {title: 'x', pollOptions: pollOptionsOf(['Yes', ' ', ''])})],
  [undefined, typed('POLL', {title: 'x', pollOptions: pollOptionsOf(['Yes', 'No'])})],
  ['composer.subject.required', typed('ASSESSMENT', {title: 'x'})],
  ['composer.assessment.needsDate', typed('ASSESSMENT', {title: 'x', selectedSubjects: choices('m')})],
  ['notif.warningNeedsStudent', typed('WARNING', {title: 'x'})],
  ['notif.warningNeedsStudent', {targetScope: 'STUDENT'}],
  ['Select a subject', {targetScope: 'SUBJECT'}],
  ['notif.selectTrip', {targetScope: 'TRIP'}],
  ['Select grade', {targetScope: 'GRADE'}],
  ['Select section', {targetScope: 'SECTION'}],
  ['ann.schedule.needsTime', {scheduleLater: true}],
  ['ann.schedule.past', {scheduleLater: true, scheduledAt: '2026-03-05T08:59:00Z'}],
  [undefined, {scheduleLater: true, scheduledAt: '2026-03-05T09:01:00Z'}],
  [undefined, {}],
])('%s: %#', (problem, fields) => {
  expect(problemOf({...fresh, ...fields}, undefined, session, now)).toBe(problem)
})

test('who was settled is not asked for again', () => {
  const sent = post({is_sent: true, target_scope: 'TRIP'})
  expect(problemOf(composerStateOf(sent), sent, session, now)).toBeUndefined()
  const waiting = post({approval_status: 'PENDING', target_scope: 'SECTION'})
  expect(problemOf(composerStateOf(waiting), waiting, session, now)).toBe('Select section')
})

const composed = (state: Fields, more: Partial<ComposedAnnouncement> = {}): ComposedAnnouncement => ({
  state: {...fresh, ...state},
  body: 'On Thursday',
  fileIds: [],
  galleryFileIds: [],
  ...more,
})

/** The request as it is sent: without absent values. */
const sent = (request: object | undefined) => (request ? JSON.parse(JSON.stringify(request)) : undefined)

const plain = {
  title: 'Trip',
  type: 'GENERAL',
  body: 'On Thursday',
  target_scope: 'ALL',
  comments_mode: 'OPEN',
  visible_to_parents: true,
  is_achievement: false,
  in_events: false,
}

test.each<[ComposedAnnouncement, object]>([
  [composed({}), {}],
  [
    composed({targetScope: 'GRADE', selectedGrades: choices('g5')}),
    {target_scope: 'GRADE', target_grade_id: 'g5'},
  ],
  [
    composed({targetScope: 'GRADE', selectedGrades: choices('g5', 'g6'), selectedStudents: choices('sami')}),
    {target_scope: 'GRADE', target_grade_ids: ['g5', 'g6']},
  ],
  [
    composed({targetScope: 'STUDENT', selectedStudents: choices('sami')}),
    {target_scope: 'STUDENT', target_student_user_ids: ['sami']},
  ],
  [
    composed({targetScope: 'SECTION', selectedSections: choices('5a'), selectedSubjects: choices('m')}),
    {target_scope: 'SECTION', target_section_id: '5a', target_subject_id: 'm'},
  ],
  [composed({scheduledAt: '2026-03-06T09:00:00Z'}), {}],
  [
    composed({scheduleLater: true, scheduledAt: '2026-03-06T09:00:00Z', place: ' Hall '}),
    {scheduled_at: '2026-03-06T09:00:00Z', location: 'Hall'},
  ],
  [
    composed({}, {fileIds: ['a', 'b'], galleryFileIds: ['b']}),
    {attachment_file_ids: ['a', 'b'], gallery_file_ids: ['b']},
  ],
  [composed({visibleToParents: false, inEvents: true}), {}],
  [
    composed({...typed('POLL'), title: 'Trip', pollOptions: pollOptionsOf([' Yes ', 'No', ''])}),
    {type: 'POLL', poll_options: ['Yes', 'No'], poll_allow_multiple: false},
  ],
])('a new announcement is sent as it is on the page: %#', (announcement, more) => {
  expect(sent(createInputOf(announcement, session))).toEqual({...plain, ...more})
})

const saved = post({
  due_date: '2026-03-05',
  start_time: '9:05',
  location: 'Hall',
  scheduled_at: '2026-03-05T09:00:00Z',
})

test.each<[string, Partial<AnnouncementDetails>, Fields, Partial<ComposedAnnouncement>, object | undefined]>([
  ['nothing', {}, {}, {}, undefined],
  ['the title', {}, {title: 'Sea'}, {}, {title: 'Sea'}],
  ['the text away', {}, {}, {body: undefined}, {body: ''}],
  [
    'day and place away',
    {},
    {eventDate: undefined, startTime: undefined, place: ' '},
    {},
    {clear_due_date: true, clear_start_time: true, clear_location: true},
  ],
  [
    'the last photo away',
    {},
    {},
    {fileIds: [], galleryFileIds: []},
    {attachment_file_ids: [], gallery_file_ids: []},
  ],
  [
    'what comes with a photo in the gallery',
    {},
    {},
    {fileIds: ['a', 'b']},
    {attachment_file_ids: ['a', 'b'], gallery_file_ids: ['a']},
  ],
  ['the time', {}, {scheduledAt: '2026-03-07T09:00:00.000Z'}, {}, {scheduled_at: '2026-03-07T09:00:00.000Z'}],
  ['whom it went to', {is_sent: true}, {targetScope: 'GRADE', selectedGrades: choices('g5')}, {}, undefined],
  [
    'whom it will go to',
    {approval_status: 'PENDING'},
    {targetScope: 'GRADE', selectedGrades: choices('g5')},
    {},
    {target_scope: 'GRADE', target_grade_id: 'g5'},
  ],
  [
    'nothing, and tells it again',
    {is_sent: true},
    {resendNotification: true},
    {},
    {resend_notification: true},
  ],
  ['a hidden one', {is_sent: true, is_hidden: true}, {resendNotification: true}, {}, undefined],
  [
    'answers that parents have given',
    {type: 'POLL', is_sent: true},
    {pollOptions: pollOptionsOf(['x', 'y']), title: 'Sea'},
    {},
    {title: 'Sea'},
  ],
  ['one of an unknown kind', {type: 'PICNIC' as 'TRIP'}, {title: 'Sea'}, {}, {title: 'Sea'}],
])('who changes %s sends that alone', (_, fields, change, content, changes) => {
  const edited = {...saved, ...fields}
  const opened = composed(composerStateOf(edited), {fileIds: ['a'], galleryFileIds: ['a']})
  const after = {...opened, ...content, state: {...opened.state, ...change}}
  expect(sent(changesOf(opened, after, edited, session))).toEqual(changes)
})
