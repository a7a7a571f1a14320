import {expect, test} from 'vitest'
import {entranceRoutes} from '#/shell/entranceRoutes'
import {routeTable} from '#/shell/routeTable'
import {unbuiltRoutes} from '#/shell/unbuiltRoutes'

const nothing = new URLSearchParams()

/** Where a location leads when it is opened with this; itself when it can show something. */
function whereLeads(path: string, extra?: unknown): string | undefined {
  const {read, without} = (routeTable.get(path) ?? entranceRoutes.get(path))!
  return read && read(extra, nothing) === undefined ? without : path
}

test.each([
  ['/supervisor/assessments/copy', {subjectId: '1'}, '/supervisor/assessment-categories'],
  ['/supervisor/assessments/copy', {subjectId: '1', termId: '2'}, '/supervisor/assessments/copy'],
  ['/supervisor/student-notes-skills', '7', '/supervisor/student-notes-skills'],
  ['/supervisor/student-notes-skills', {studentName: 'Rana'}, '/supervisor/notifications'],
  ['/supervisor/messages/chat', undefined, '/supervisor/messages'],
  ['/teacher/messages/chat', undefined, '/teacher/messages'],
  ['/supervisor/students/detail', '7', '/supervisor/students-tab'],
  ['/supervisor/academic-config/rollover', undefined, '/supervisor/academic-config/years'],
  ['/supervisor/tuition-plans/detail', undefined, undefined],
])('%s opened with %j leads to %s', (path, extra, target) => {
  expect(whereLeads(path, extra)).toBe(target)
})

test('whoever is led on arrives at a page that needs nothing', () => {
  const targets = [...routeTable.values()].flatMap(({without}) => without ?? [])
  expect(targets.filter(path => whereLeads(path) !== path)).toEqual([])
})

test('what has its screen is no longer listed as unbuilt', () => {
  const built = unbuiltRoutes.filter(({path, screen}) => routeTable.get(path)!.screen !== screen)
  expect(built).toEqual([])
})
