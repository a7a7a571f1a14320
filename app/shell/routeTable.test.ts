import {readdirSync} from 'node:fs'
import {resolve} from 'node:path'
import {expect, test} from 'vitest'
import {entranceRoutes} from '#/shell/entranceRoutes'
import type {Route} from '#/shell/router/Route'
import type {Router} from '#/shell/router/Router'
import {routeTable} from '#/shell/routeTable'

const nothing = new URLSearchParams()

/** Where a location leads when it is opened with `extra`; the location itself when its page can be shown. */
function whereLeads(path: string, extra?: unknown): string {
  const {read, without} = (routeTable.get(path) ?? entranceRoutes.get(path))!
  return (read?.(extra, nothing) === undefined && without) || path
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
  ['/supervisor/tuition-plans/detail', undefined, 'notice'],
])('%s opened with %j leads to %s', (path, extra, target) => {
  expect(whereLeads(path, extra)).toBe(target)
})

test('whoever is led on arrives at a page that needs nothing', () => {
  const targets = [...routeTable.values()].flatMap(({without = 'notice'}) => without)
  expect(targets.filter(path => path !== 'notice' && whereLeads(path) !== path)).toEqual([])
})

test('no page is opened with what it cannot read', () => {
  type Push = Router['push']
  // @ts-expect-error: it shows one year
  const withoutYear = (push: Push) => push('/supervisor/academic-config/rollover')
  // @ts-expect-error: it takes nothing
  const withTooMuch = (push: Push) => push('/supervisor/banners', {audience: 'STAFF'})
  // @ts-expect-error: there is no such page
  const astray = (push: Push) => push('/supervisor/baners')
  expect([withoutYear, withTooMuch, astray]).toHaveLength(3)
})

test('every page can be opened', async () => {
  const files = readdirSync('app', {recursive: true, encoding: 'utf8'}).filter(file =>
    /[rR]outes\.ts$/.test(file),
  )
  const missing = files.map(async file => {
    const {routes = []}: {routes?: readonly Route[]} = await import(/* @vite-ignore */ resolve('app', file))
    return routes.some(({path}) => !routeTable.has(path) && !entranceRoutes.has(path)) ? [file] : []
  })
  expect((await Promise.all(missing)).flat(), 'Routes that are to be listed in routeTable.ts').toEqual([])
})
