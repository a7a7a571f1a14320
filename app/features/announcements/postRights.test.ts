import {expect, test} from 'vitest'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {
  canCommentOnAnnouncement,
  canOpenSeenReport,
  mayEditPost,
  opensRoster,
  showsSeenSummary,
} from '#/features/announcements/postRights'
import {post} from '#/features/announcements/testPost'
import {initialSessionState, type SessionState, type SessionUser} from '#/session/SessionState'

const sessionOf = (role: string, more: Partial<SessionState> = {}): SessionState => ({
  ...initialSessionState,
  permissions: ['STUDENT_VIEW'],
  permissionsLoaded: true,
  ...more,
  user: {id: 'me', role} as SessionUser,
})
const teacher = sessionOf('TEACHER')
const supervisor = sessionOf('SUPERVISOR')
const head = sessionOf('GENERAL_SUPERVISOR')
const silentSchool = sessionOf('GENERAL_SUPERVISOR', {announcementCommentsEnabled: false})

const mine = {sender_user_id: 'me', is_sent: true, audience_students_count: 20} as const
const others = {...mine, sender_user_id: 'somebody'} as const

test.each<[string, Partial<AnnouncementDetails>, SessionState, string]>([
  ['a teacher’s own, sent', mine, teacher, 'reports comments'],
  ['a teacher’s own that waits', {...mine, approval_status: 'PENDING'}, teacher, 'edit reports comments'],
  ['a teacher’s own, refused', {...mine, approval_status: 'REJECTED'}, teacher, 'edit reports comments'],
  ['a teacher’s own, approved', {...mine, approval_status: 'APPROVED'}, teacher, 'reports comments'],
  ['another teacher’s', others, teacher, ''],
  [
    'a supervisor’s own, approved',
    {...mine, approval_status: 'APPROVED'},
    supervisor,
    'edit reports comments',
  ],
  ['somebody’s, for a supervisor', others, supervisor, 'reports comments'],
  ['somebody’s, for the head', others, head, 'edit reports comments'],
  ['what only the staff read', {...mine, type: 'INTERNAL'}, head, 'edit comments'],
  [
    'notes that are hidden from parents',
    {...mine, type: 'NOTES_SKILLS', visible_to_parents: false},
    head,
    'edit comments',
  ],
  ['a rating', {...mine, type: 'RATING'}, head, 'edit reports'],
  ['closed comments', {...mine, comments_mode: 'CLOSED'}, head, 'edit reports'],
  ['a school without comments', mine, silentSchool, 'edit reports'],
])('what may be done with %s', (_, fields, session, rights) => {
  const given = post(fields)
  const held = {
    edit: mayEditPost(given, session),
    reports: canOpenSeenReport(given, session),
    comments: canCommentOnAnnouncement(given, session),
  }
  expect(
    Object.entries(held)
      .flatMap(([name, isHeld]) => (isHeld ? name : []))
      .join(' '),
  ).toBe(rights)
})

test('readers are counted once parents have it', () => {
  expect(showsSeenSummary(post(mine))).toBe(true)
  expect(showsSeenSummary(post({...mine, is_sent: false}))).toBe(false)
  expect(showsSeenSummary(post({...mine, type: 'INTERNAL'}))).toBe(false)
  expect(showsSeenSummary(post({...mine, audience_students_count: 0}))).toBe(false)
})

test('who sees no students reads a challenge without their points', () => {
  const challenge = post({type: 'POINTS_CHALLENGE', is_sent: true})
  expect(opensRoster(challenge, supervisor)).toBe(true)
  expect(opensRoster(challenge, sessionOf('SUPERVISOR', {permissions: []}))).toBe(false)
})
