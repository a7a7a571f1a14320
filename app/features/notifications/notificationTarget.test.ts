/*
 * Checks which page a notification leads to for four staff roles, by running one table of subjects
 * and expected pages through notificationTargetFor. Each row names a page by role, by HEADS for
 * both kinds of supervisor, or by "all" for the roles without an entry of their own. The loop
 * resolves these in the same order for every row and ends at the list of all notifications. A
 * separate test covers the school setting for behaviour at home and the parents, for whom no page
 * opens.
 */
import {expect, test} from 'vitest'
import {type NotificationSubject, notificationTargetFor} from '#/features/notifications/notificationTarget'
import {initialSessionState, type SessionUser} from '#/session/SessionState'

const ofPost = {category: 'ANNOUNCEMENT', entityId: 'a1'}
/**
 * The id equals the current year in sessionOf, since the tuition page takes its year from the
 * session and not from the notification.
 */
const year = {academicYearId: 'y1', academicYearName: ''}

/** For each role the page that opens, with its argument; the list of all notifications where nothing stands. */
const table: [NotificationSubject, {[roles: string]: [string, unknown?]}][] = [
  [
    {category: 'BEHAVIOR', studentUserId: 's1'},
    {all: ['/supervisor/student-behavior', {studentUserId: 's1'}]},
  ],
  [{category: 'BEHAVIOR'}, {}],
  [
    {category: 'HOME_POSITIVE', studentUserId: 's1'},
    {all: ['/supervisor/students/home-positives', {studentUserId: 's1'}]},
  ],
  [
    {category: 'ATTENDANCE', studentUserId: 's1'},
    {all: ['/supervisor/attendance/history', {studentUserId: 's1'}]},
  ],
  [{category: 'ATTENDANCE'}, {all: ['/supervisor/attendance/history']}],
  [{category: 'REPORT_CARD'}, {all: ['/supervisor/report-cards']}],
  [{category: 'EXCUSE'}, {all: ['/supervisor/excuses']}],
  [{category: 'SCHEDULE'}, {all: ['/supervisor/timetable']}],
  [{category: 'FEEDBACK'}, {TEACHER: ['/teacher/messages'], all: ['/supervisor/messages']}],
  [{category: 'GALLERY'}, {all: ['/supervisor/galleries']}],
  [{category: 'MESSAGE'}, {TEACHER: ['/teacher/messages'], HEADS: ['/supervisor/messages']}],
  [
    {category: 'MESSAGE', entityType: 'ticket', entityId: 't1'},
    {
      TEACHER: ['/teacher/messages/ticket', {ticketId: 't1'}],
      HEADS: ['/supervisor/messages/ticket', {ticketId: 't1'}],
    },
  ],
  [{category: 'ACCOUNT'}, {all: ['/profile']}],
  [
    {...ofPost, entityType: 'announcement_approval'},
    {
      TEACHER: ['/teacher/announcements'],
      HEADS: ['/supervisor/notifications/approvals/review', {notificationId: 'a1'}],
    },
  ],
  [
    {category: 'ANNOUNCEMENT', entityType: 'announcement_approval'},
    {TEACHER: ['/teacher/announcements'], HEADS: ['/supervisor/notifications/approvals']},
  ],
  [
    {...ofPost, entityType: 'announcement'},
    {
      TEACHER: ['/teacher/notifications/detail', {notificationId: 'a1'}],
      all: ['/supervisor/notifications/detail', {notificationId: 'a1'}],
    },
  ],
  [{...ofPost, entityType: 'school_notification'}, {}],
  [{category: 'ANNOUNCEMENT'}, {TEACHER: ['/teacher/announcements'], all: ['/supervisor/announcements']}],
  [
    {category: 'BUS', entityType: 'student_profile', entityId: 'p1'},
    {
      TEACHER: ['/supervisor/transport-trip', {tripId: 'p1'}],
      all: ['/supervisor/location-review-requests'],
    },
  ],
  [{category: 'BUS', entityId: 'trip1'}, {all: ['/supervisor/transport-trip', {tripId: 'trip1'}]}],
  [{category: 'FEES'}, {HEADS: ['/supervisor/tuition-plans', year]}],
  [
    {category: 'ENROLLMENT', entityType: 'student_update_request'},
    {HEADS: ['/supervisor/student-update-requests']},
  ],
  [{category: 'ENROLLMENT'}, {}],
  [{category: 'GRADE'}, {}],
  [{}, {}],
]

/**
 * The user carries nothing but a role, hence the cast; code under test that reads more of the user
 * needs it added here. Behaviour at home is switched on so that its row in the table can open a
 * page.
 */
const sessionOf = (role: string) => ({
  ...initialSessionState,
  user: {role} as SessionUser,
  homePositivesEnabled: true,
  currentAcademicYearId: 'y1',
})

for (const role of ['GENERAL_SUPERVISOR', 'SUPERVISOR', 'TEACHER', 'DRIVER']) {
  test.each(table)(`a ${role} is led on from %j`, (subject, targets) => {
    // HEADS falls back to "all" only where a row leaves it out. For FEEDBACK a supervisor thus
    // gets '/supervisor/messages' from "all", while a teacher has an entry of their own.
    const {HEADS = targets.all} = targets
    const own = role.includes('SUPERVISOR') ? HEADS : targets[role]
    // For FEES a teacher has neither an own entry nor "all", so the list of notifications is
    // expected. A driver has no entry in any row and is led by "all" or to that list.
    const [location, extra] = own ?? targets.all ?? ['/supervisor/notifications']
    expect(notificationTargetFor(subject, sessionOf(role))).toEqual(extra ? {location, extra} : {location})
  })
}

test('where good behaviour at home is not followed, nothing of it opens; nor does anything for parents', () => {
  const subject = {category: 'HOME_POSITIVE', studentUserId: 's1'}
  const session = {...sessionOf('TEACHER'), homePositivesEnabled: false}
  expect(notificationTargetFor(subject, session)?.location).toBe('/supervisor/notifications')
  expect(notificationTargetFor(subject, sessionOf('PARENT'))).toBeUndefined()
})
