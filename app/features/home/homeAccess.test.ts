import {expect, test, vi} from 'vitest'
import {words} from '#/api/words.generated'
import {supervisorTabs, teacherTabs} from '#/features/home/navigationTabs'
import {supervisorServices} from '#/features/home/supervisorServices'
import {teacherServices} from '#/features/home/teacherServices'
import type {Permission} from '#/session/permissions'
import {initialSessionState, type SessionState, type SessionUser} from '#/session/SessionState'
import {mayOpen} from '#/shell/mayOpen'
import {routeTable} from '#/shell/routeTable'

// Only the program's bundler can read the fonts' files.
vi.mock('#/shell/theme/fonts', () => ({}))

const someone = (role: string, change: Partial<SessionState> = {}): SessionState => ({
  ...initialSessionState,
  user: {role, is_school_owner: change.isSchoolOwner ?? false} as SessionUser,
  permissionsLoaded: change.permissions !== undefined,
  ...change,
})

const busesOnly = {schoolManagementEnabled: false, busFeatureEnabled: true}
const mayManageBuses = {permissions: ['BUS_MANAGE']}

test.each([
  ['a driver', someone('DRIVER', mayManageBuses), ['Transport', 'tab.services']],
  [
    'whoever’s permissions are not known yet',
    someone('SUPERVISOR'),
    ['Home', 'Calendar', 'Communication', 'tab.services'],
  ],
  [
    'a supervisor who may not see the calendar',
    someone('SUPERVISOR', {busFeatureEnabled: true, ...mayManageBuses}),
    ['Home', 'Communication', 'tab.services'],
  ],
  [
    'a supervisor where only buses are run',
    someone('SUPERVISOR', {...busesOnly, ...mayManageBuses}),
    ['Transport', 'Communication', 'tab.services'],
  ],
  [
    'a general supervisor there',
    someone('GENERAL_SUPERVISOR', {...busesOnly, ...mayManageBuses}),
    ['Home', 'Transport', 'Communication', 'tab.services'],
  ],
  [
    'a supervisor there without a hand in it',
    someone('SUPERVISOR', {...busesOnly, permissions: []}),
    ['Home', 'tab.services'],
  ],
])('%s sees these tabs', (_, session, tabs) => {
  expect(supervisorTabs(session).map(({label}) => label)).toEqual(tabs)
})

test('a teacher who may not read messages has no tab for them', () => {
  expect(teacherTabs(someone('TEACHER', {permissions: []})).map(({label}) => label)).toEqual([
    'Home',
    'Calendar',
    'tab.services',
  ])
})

const tilesOf = (session: SessionState) =>
  Object.fromEntries(
    (session.user?.role === 'TEACHER' ? teacherServices : supervisorServices)(session).map(
      ({title, tiles}) => [title, tiles.map(([, label]) => label)],
    ),
  )

test('a driver finds the trips and nothing else', () => {
  expect(tilesOf(someone('DRIVER', {permissions: ['STUDENT_VIEW', 'MARK_VIEW']}))).toEqual({
    Transport: ['transport.tripsPage.title', 'Live trips'],
  })
})

test('where only buses are run, nothing leads to lessons, marks and fees', () => {
  const tiles = tilesOf(someone('GENERAL_SUPERVISOR', {...busesOnly, ...mayManageBuses, isSchoolOwner: true}))
  expect(tiles['School Setup']).toEqual(['School Settings', 'Grades & Sections', 'banners.title'])
  expect(Object.keys(tiles)).toEqual([
    'School Setup',
    'settings.section.people',
    'settings.section.content',
    'Transport',
    'Communication',
  ])
})

test('before the permissions are known, only what hardly anybody lacks is offered', () => {
  const tiles = tilesOf(someone('SUPERVISOR'))
  expect(tiles['settings.section.people']).toEqual(['Students'])
  expect(tiles['settings.section.finance']).toEqual(['Tuition fee types', 'Tuition Plans'])
  expect(tiles).not.toHaveProperty('Academic Affairs')
  expect(tiles).not.toHaveProperty('Reports')
})

test('the owner reads the finance summary without being allowed to; the gate needs cards', () => {
  const session = someone('GENERAL_SUPERVISOR', {isSchoolOwner: true, permissions: ['ATTENDANCE_RECORD']})
  expect(tilesOf(session)['settings.section.finance']).toEqual(['finance.summary.title'])
  expect(tilesOf(session)['Attendance & Absence']).toEqual(['Mark Attendance'])
  expect(tilesOf({...session, studentCardsEnabled: true})['Attendance & Absence']).toContain(
    'Gate attendance',
  )
})

test('every tile leads to a page that exists', () => {
  const all: readonly Permission[] = [
    'ATTENDANCE_RECORD',
    'ATTENDANCE_UPDATE',
    'ATTENDANCE_VIEW',
    'BUS_MANAGE',
    'EXPENSE_MANAGE',
    'GALLERY_VIEW',
    'MARK_VIEW',
    'MESSAGE_VIEW',
    'REPORT_CARD_VIEW',
    'STUDENT_VIEW',
    'SUBJECT_VIEW',
    'TUITION_VIEW',
    'USER_INVITE',
  ]
  const rights = {permissions: all, busFeatureEnabled: true, studentCardsEnabled: true}
  const paths = [
    ...supervisorServices(someone('GENERAL_SUPERVISOR', rights)),
    ...teacherServices(someone('TEACHER', rights)),
  ].flatMap(({tiles}) => tiles.map(([, , , opens]) => opens).filter(opens => typeof opens === 'string'))
  expect(paths.filter(path => !routeTable.has(path))).toEqual([])
  expect(paths.length).toBeGreaterThan(40)
})

test.each(['DRIVER', 'GENERAL_SUPERVISOR', 'SUPERVISOR', 'TEACHER'])(
  'no page that a %s is offered is closed to them, however few permissions they have',
  role => {
    const isClosed = (permissions: readonly string[]) => {
      const session = someone(role, {permissions, busFeatureEnabled: true, studentCardsEnabled: true})
      const services = role === 'TEACHER' ? teacherServices(session) : supervisorServices(session)
      const pages = services.flatMap(({tiles}) => tiles.map(([, , , opens]) => opens))
      return pages.filter(page => typeof page === 'string' && !mayOpen(page, session))
    }
    expect([[], ...words.PermissionAction.map(key => [key])].flatMap(isClosed)).toEqual([])
  },
)
