import {expect, test, vi} from 'vitest'
import type {Permission} from '#/session/permissions'
import {initialSessionState, type SessionUser} from '#/session/SessionState'
import {mayOpen} from '#/shell/mayOpen'
import {routeTable} from '#/shell/routeTable'

// Only the program's bundler can read the fonts' files.
vi.mock('#/shell/theme/fonts', () => ({}))

const pagesFor = (...permissions: Permission[]) =>
  [...routeTable.keys()].filter(path =>
    mayOpen(path, {...initialSessionState, permissions, permissionsLoaded: true}),
  )

/** The pages that all of the staff may open, whatever their role. */
const everybodys = pagesFor()

test('without any permission there is nothing of the school but what is written to all of its staff', () => {
  const administrative = everybodys.filter(
    path =>
      path.startsWith('/supervisor/') &&
      !/^.supervisor.(home|calendar|contact|settings-tab|bus-tab|messages|notifications|announcements|challenges|school-settings)/.test(
        path,
      ),
  )
  expect(administrative, 'Pages that need a line in mayOpen.ts').toEqual([])
})

test('the office’s pages are closed to teachers and drivers who hold the same rights for their own work', () => {
  const mayOpenAs = (role: string) =>
    [
      '/supervisor/rosters/checklist',
      '/supervisor/notifications/approvals',
      '/supervisor/students/cards',
    ].map(path =>
      mayOpen(path, {
        ...initialSessionState,
        permissions: ['STUDENT_VIEW'],
        permissionsLoaded: true,
        user: {role} as SessionUser,
      }),
    )
  expect(mayOpenAs('SUPERVISOR')).toEqual([true, true, true])
  expect([...mayOpenAs('TEACHER'), ...mayOpenAs('DRIVER')]).not.toContain(true)
})

test.each<[Permission, string[]]>([
  [
    'ATTENDANCE_RECORD',
    ['/supervisor/attendance-gate', '/supervisor/attendance/batch', '/supervisor/attendance/history'],
  ],
  ['STUDENT_CREATE', ['/supervisor/students/create', '/supervisor/users/create']],
  ['EXPENSE_MANAGE', ['/supervisor/expense-types', '/supervisor/expenses']],
])('%s opens its own pages and no others', (permission, pages) => {
  const opened = pagesFor(permission).filter(path => !everybodys.includes(path))
  expect(opened.filter(path => !pages.some(page => path.startsWith(page)))).toEqual([])
  expect(opened).toEqual(expect.arrayContaining(pages))
})
