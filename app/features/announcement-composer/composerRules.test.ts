import {expect, test, vi} from 'vitest'
import {
  addTarget,
  type ComposerContext,
  chooseScope,
  chooseSubject,
  offeredPostTypes,
  setPostType,
  targetSubjectSections,
} from '#/features/announcement-composer/composerRules'
import {
  applyPastAnnouncement,
  applyTemplate,
  newAnnouncement,
} from '#/features/announcement-composer/composerStart'
import {type AnnouncementComposerState, composerStateOf} from '#/features/announcement-composer/composerState'
import {post} from '#/features/announcements/testPost'
import {builtInPostTypeOrder} from '#/features/post-types/builtInPostTypes'
import {allowedTargetScopes} from '#/features/post-types/targetScopes'
import {initialSessionState, type SessionState, type SessionUser} from '#/session/SessionState'

vi.mock('#/shell/theme/fonts', () => ({}))

const sessionOf = (role: string, more: Partial<SessionState> = {}): SessionState => ({
  ...initialSessionState,
  ...more,
  user: {role} as SessionUser,
})
const teacher = sessionOf('TEACHER')
const supervisor = sessionOf('SUPERVISOR')
const manager = sessionOf('SUPERVISOR', {schoolManagementEnabled: true})
const driverOfBuses = sessionOf('SUPERVISOR', {busFeatureEnabled: true, permissions: ['BUS_VIEW']})

test.each<[string, boolean, SessionState, string]>([
  ['GENERAL', false, teacher, 'STUDENT SECTION'],
  ['GENERAL', true, teacher, 'STUDENT SECTION SUBJECT'],
  ['GENERAL', false, supervisor, 'STUDENT ALL GRADE SECTION'],
  ['GENERAL', false, sessionOf('SUPERVISOR', {busFeatureEnabled: true}), 'STUDENT ALL GRADE SECTION'],
  ['GENERAL', false, driverOfBuses, 'STUDENT ALL GRADE SECTION TRIP'],
  ['GENERAL', true, driverOfBuses, 'STUDENT SECTION SUBJECT'],
  ['GENERAL', true, sessionOf('SUPERVISOR', {schoolManagementEnabled: false}), 'STUDENT SECTION'],
  ['POINTS_CHALLENGE', false, driverOfBuses, 'STUDENT ALL GRADE SECTION'],
  ['ASSESSMENT', false, supervisor, 'STUDENT SECTION'],
  ['WARNING', false, supervisor, 'STUDENT'],
])('%s (with a subject: %s) may go to %#', (type, hasSubject, session, scopes) => {
  expect(allowedTargetScopes(type, hasSubject, session).join(' ')).toBe(scopes)
})

const context = (session = supervisor, edited?: ComposerContext['edited']): ComposerContext => ({
  session,
  edited,
})
const fresh = newAnnouncement({}, supervisor)
const allTypes = {builtIn: builtInPostTypeOrder, custom: []}
const grade = {id: 'g5', label: 'Grade 5'}
const section = {id: '5a', label: 'Grade 5 — A'}
const sami = {id: 'sami', label: 'Sami'}
const maths = {gradeId: 'g5', gradeName: 'Grade 5', subject: {id: 'm', name: 'Maths'}}

/** The parts of the state on which the audience depends. */
const audienceOf = (state: AnnouncementComposerState) =>
  [
    state.targetScope,
    ...[
      state.selectedSubjects,
      state.selectedGrades,
      state.selectedSections,
      state.selectedStudents,
      state.selectedTripTemplates,
    ].flatMap(list => list.map(({id}) => id)),
  ].join(' ')

test.each<[string, AnnouncementComposerState, string]>([
  ['a new one', fresh, 'ALL'],
  ['a teacher’s', newAnnouncement({}, teacher), 'SECTION'],
  ['one about a subject', newAnnouncement({type: 'ASSESSMENT', subjectId: 'm'}, supervisor), 'SUBJECT m'],
  ['one about a student', newAnnouncement({type: 'GENERAL', studentUserId: 'sami'}, teacher), 'STUDENT sami'],
  [
    'another grade',
    addTarget(addTarget(fresh, 'GRADE', grade), 'GRADE', {...grade, id: 'g6'}),
    'GRADE g5 g6',
  ],
  ['the same grade twice', addTarget(addTarget(fresh, 'GRADE', grade), 'GRADE', grade), 'GRADE g5'],
  [
    'a section after a student',
    addTarget(addTarget(fresh, 'STUDENT', sami), 'SECTION', section),
    'SECTION 5a',
  ],
  ['everybody again', chooseScope(addTarget(fresh, 'STUDENT', sami), 'ALL'), 'ALL'],
  ['a subject instead of all', chooseSubject(fresh, maths, context()), 'SUBJECT m'],
  [
    'a subject’s sections',
    targetSubjectSections(chooseSubject(fresh, maths, context()), [section], context()),
    'SECTION m 5a',
  ],
  ['no subject any more', chooseSubject(chooseSubject(fresh, maths, context()), undefined, context()), 'ALL'],
  [
    'a warning to who was chosen',
    setPostType(addTarget(fresh, 'STUDENT', sami), 'WARNING', context()),
    'STUDENT sami',
  ],
  [
    'a warning instead of news',
    setPostType(addTarget(fresh, 'SECTION', section), 'WARNING', context()),
    'STUDENT',
  ],
  ['an assessment instead of news', setPostType(fresh, 'ASSESSMENT', context()), 'SECTION'],
])('%s goes to whom it should', (_, state, audience) => {
  expect(audienceOf(state)).toBe(audience)
})

test('each type begins and ends with what is its own', () => {
  const behavior = {...setPostType(fresh, 'BEHAVIOR', context()), behaviorKind: 'POSITIVE' as const}
  expect(setPostType(behavior, 'GENERAL', context()).behaviorKind).toBeUndefined()
  const event = {...setPostType(fresh, 'EVENT', context()), inEvents: true}
  expect(setPostType(event, 'TRIP', context()).inEvents).toBe(true)
  expect(setPostType(event, 'GENERAL', context()).inEvents).toBe(false)
  const challenge = {...setPostType(fresh, 'POINTS_CHALLENGE', context()), challengeMaxPoints: 9}
  expect(setPostType(challenge, 'POINTS_CHALLENGE', context()).challengeMaxPoints).toBe(9)
  expect(setPostType(challenge, 'POLL', context())).toMatchObject({
    challengeMaxPoints: 5,
    pollOptions: [{label: ''}, {label: ''}],
  })
  const moderated = {...fresh, commentsMode: 'MODERATED' as const}
  expect(setPostType(moderated, 'NOTES_SKILLS', context()).commentsMode).toBe('OPEN')
})

test('an announcement to a bus trip gets its trip back after a look at other audiences', () => {
  const waiting = post({approval_status: 'PENDING', target_scope: 'TRIP', target_trip_template_id: 'morning'})
  const opened = composerStateOf(waiting)
  expect(chooseScope(chooseScope(opened, 'ALL', waiting), 'TRIP', waiting)).toEqual(opened)
})

const available = ['GENERAL', 'EVENT', 'WARNING', 'POLL', 'CUSTOM:club']

test.each([
  ['a new one', undefined, 'GENERAL EVENT WARNING POLL CUSTOM:club'],
  [
    'one that waits for approval',
    post({approval_status: 'PENDING'}),
    'GENERAL EVENT WARNING POLL CUSTOM:club',
  ],
  ['one that was sent to a section', post({is_sent: true, target_scope: 'SECTION'}), 'GENERAL EVENT'],
  ['one that was sent to a student', post({is_sent: true, target_scope: 'STUDENT'}), 'GENERAL EVENT WARNING'],
  ['one of a type that is switched off', post({type: 'MEETING'}), 'GENERAL EVENT MEETING'],
])('%s can become %#', (_, edited, types) => {
  const state = edited ? composerStateOf(edited) : fresh
  expect(offeredPostTypes(state, available, context(supervisor, edited)).join(' ')).toBe(types)
})

test.each<[string, string, string, SessionState, object]>([
  ['GENERAL', 'HOMEWORK', 'ALL', supervisor, {postType: 'GENERAL', targetScope: 'ALL', unavailable: 'type'}],
  ['GENERAL', 'BEHAVIOR', 'ALL', supervisor, {postType: 'BEHAVIOR', targetScope: 'STUDENT'}],
  ['GENERAL', 'EVENT', 'GRADE', supervisor, {postType: 'EVENT', targetScope: 'GRADE'}],
  ['GENERAL', 'EVENT', 'TRIP', teacher, {postType: 'EVENT', targetScope: 'SECTION', unavailable: 'scope'}],
  ['GENERAL', 'EVENT', 'SUBJECT', manager, {postType: 'EVENT', targetScope: 'ALL', selectedSubjects: []}],
  ['CUSTOM:club', 'EXAM', 'ALL', supervisor, {customPostTypeId: 'club', unavailable: 'type'}],
  ['CUSTOM:club', 'EVENT', 'ALL', supervisor, {customPostTypeId: undefined, postType: 'EVENT'}],
])('in place of a %s, a template of type %s for %s gives %#', (from, type, scope, session, result) => {
  const template = {title: 'Trip', type, target_scope: scope} as Parameters<typeof applyTemplate>[1]
  const before = addTarget(newAnnouncement({type: from}, session), 'SECTION', section)
  const begun =
    from === 'GENERAL' ? {...before, targetScope: newAnnouncement({}, session).targetScope} : before
  const {state, unavailable} = applyTemplate(begun, template, context(session), allTypes)
  expect({...state, unavailable}).toMatchObject({title: 'Trip', selectedSections: [], ...result})
})

test('a template of a kind that the school has switched off gives its words alone', () => {
  const template = {title: 'Where to?', type: 'POLL', target_scope: 'ALL'} as const
  const {state, unavailable} = applyTemplate(fresh, template, context(), {builtIn: ['GENERAL']})
  expect([state.title, state.postType, unavailable]).toEqual(['Where to?', 'GENERAL', 'type'])
})

test('what was said of a subject on a trip goes to those who learn it, where trips cannot be written to', () => {
  const past = post({
    target_scope: 'TRIP',
    target_subject: {id: 'm', name: 'Maths', grade: null, __typename: ''},
  })
  const school = {types: allTypes, assessmentCategories: [], today: new Date(2026, 4, 3)}
  const {state, unavailable} = applyPastAnnouncement(fresh, past, context(), school)
  expect([state.targetScope, unavailable]).toEqual(['SUBJECT', 'scope'])
})

test('last year’s vote comes again with this year’s date, and no audience', () => {
  const past = post({
    type: 'POLL',
    due_date: '2024-02-29',
    target_scope: 'SECTION',
    target_section_id: '5a',
    poll_options: [
      {id: '2', label: 'Sea', sort_order: 2, __typename: ''},
      {id: '1', label: 'Mountains', sort_order: 1, __typename: ''},
    ],
    poll_allow_multiple: true,
    visible_to_parents: false,
    is_achievement: true,
  })
  const school = {types: allTypes, assessmentCategories: [], today: new Date(2026, 4, 3)}
  const {state, unavailable} = applyPastAnnouncement(fresh, past, context(), school)
  expect(unavailable).toBeUndefined()
  expect(audienceOf(state)).toBe('SECTION')
  expect(state).toMatchObject({
    eventDate: '2026-03-01',
    pollOptions: [{label: 'Mountains'}, {label: 'Sea'}],
    pollAllowMultiple: true,
    visibleToParents: true,
    isAchievement: false,
  })
})

test.each([
  ['2024-12-28', '2025-01-10', '2027-01-10'],
  ['2025-12-28', '2025-12-30', '2026-12-30'],
])('what was announced on %s for %s is due on %s when it is announced again', (day, due_date, dueAnew) => {
  const past = post({sent_at: `${day}T08:00:00Z`, due_date})
  const school = {types: allTypes, assessmentCategories: [], today: new Date(2026, 11, 28)}
  expect(applyPastAnnouncement(fresh, past, context(), school).state.eventDate).toBe(dueAnew)
})
