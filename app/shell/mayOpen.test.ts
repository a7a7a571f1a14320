import {expect, test, vi} from 'vitest'
import type {Permission} from '#/session/permissions'
import {initialSessionState} from '#/session/SessionState'
import {mayOpen} from '#/shell/mayOpen'
import {routeTable} from '#/shell/routeTable'

// What the pages draw is written in fonts that only the program's bundler can read.
vi.mock('#/shell/theme/fonts', () => ({}))

const pagesFor = (...permissions: Permission[]) =>
  [...routeTable.keys()].filter(path =>
    mayOpen(path, {...initialSessionState, permissions, permissionsLoaded: true}),
  )

/** What everybody of the staff may open, whatever their role. */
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

test.each<[Permission, string[]]>([
  [
    'ATTENDANCE_RECORD',
    ['/supervisor/attendance-gate', '/supervisor/attendance/batch', '/supervisor/attendance/history'],
  ],
  [
    'STUDENT_CREATE',
    ['/supervisor/student-import', '/supervisor/students/create', '/supervisor/users/create'],
  ],
  ['EXPENSE_MANAGE', ['/supervisor/expense-types', '/supervisor/expenses']],
])('%s opens its own pages and no others', (permission, pages) => {
  const opened = pagesFor(permission).filter(path => !everybodys.includes(path))
  expect(opened.filter(path => !pages.some(page => path.startsWith(page)))).toEqual([])
  expect(opened).toEqual(expect.arrayContaining(pages))
})
