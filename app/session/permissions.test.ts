import {expect, test} from 'vitest'
import {
  buildAccessFlags,
  canCreateAnnouncement,
  hasOwnerAccess,
  hasPermission,
  invitableStaffRoles,
  mayOperateTrips,
  permissionAllowed,
} from '#/session/permissions'
import {initialSessionState, type SessionState, type SessionUser} from '#/session/SessionState'

const userWith = (change: Partial<SessionUser>) => ({...change}) as SessionUser

const sessionOf = (role: string, permissions: readonly string[], change: Partial<SessionState> = {}) => ({
  ...initialSessionState,
  user: userWith({role: role as SessionUser['role']}),
  permissions,
  permissionsLoaded: true,
  schoolContextLoaded: true,
  academicContextLoaded: true,
  ...change,
})

test('before the permissions are known nothing is held, and everything is allowed', () => {
  const session = {...initialSessionState, user: userWith({role: 'SUPERVISOR'})}
  expect(hasPermission(session, 'STUDENT_VIEW')).toBe(false)
  expect(permissionAllowed(session, 'STUDENT_VIEW')).toBe(true)
  expect(buildAccessFlags(session).canViewStudents).toBe(false)
})

test.each<[string, SessionState, object]>([
  [
    'a driver sees no figures',
    sessionOf('DRIVER', ['STUDENT_VIEW', 'SECTION_VIEW', 'TUITION_VIEW']),
    {canViewStudents: false, canViewSections: false, canViewTuition: false},
  ],
  [
    'a school with buses only has neither sections nor fees',
    sessionOf('SUPERVISOR', ['STUDENT_VIEW', 'SECTION_VIEW', 'TUITION_VIEW'], {
      schoolManagementEnabled: false,
    }),
    {canViewStudents: true, canViewSections: false, canViewTuition: false, invitableRoles: []},
  ],
  [
    'a general supervisor invites whom the school has work for',
    sessionOf('GENERAL_SUPERVISOR', ['USER_INVITE'], {
      schoolManagementEnabled: false,
      busFeatureEnabled: true,
    }),
    {invitableRoles: ['SUPERVISOR', 'DRIVER']},
  ],
])('%s', (_, session, flags) => {
  expect(buildAccessFlags(session)).toMatchObject(flags)
})

test.each([
  ['a supervisor who sees no students', 'SUPERVISOR', ['SUBJECT_VIEW'], false],
  ['a supervisor who sees students', 'SUPERVISOR', ['STUDENT_VIEW'], true],
  ['a teacher', 'TEACHER', [], true],
  ['a driver', 'DRIVER', ['STUDENT_VIEW'], false],
])('%s gets the right doors to announcements', (_, role, permissions, isOffered) => {
  expect(canCreateAnnouncement(sessionOf(role, permissions))).toBe(isOffered)
})

test('a driver drives before anybody has said what he may do; whoever only sees buses ends no trip', () => {
  expect(mayOperateTrips(sessionOf('DRIVER', []))).toBe(true)
  expect(mayOperateTrips(sessionOf('SUPERVISOR', ['BUS_VIEW']))).toBe(false)
})

test('an owner is one before the permissions have arrived, and may invite their equals', () => {
  const user = userWith({role: 'SUPERVISOR', is_school_owner: true})
  expect(hasOwnerAccess({...initialSessionState, user})).toBe(true)
  expect(invitableStaffRoles({...initialSessionState, isSchoolOwner: true})[0]).toBe('GENERAL_SUPERVISOR')
})
