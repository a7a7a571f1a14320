import {readdirSync, readFileSync} from 'node:fs'
import {sep} from 'node:path'
import {expect, test} from 'vitest'

/** The folders of `app/school/`, the lowest first. Each may know those before it, and no feature. */
const order = [
  'academic',
  'attendance',
  'files',
  'notifications',
  'roles',
  'scales',
  'school-settings',
  'teacher-assignments',
  'finance',
  'subjects',
  'timetable',
  'users',
  'students',
  'transport',
]

/** A file that needs something from another folder of `app/school/` or `app/features/`. */
interface Need {
  readonly from: string
  readonly to: string
  readonly file: string
}

const needs = readdirSync('app', {recursive: true, encoding: 'utf8'})
  .map(file => file.replaceAll(sep, '/'))
  .filter(file => /^(school|features)\/.*(?<!\.test)\.tsx?$/.test(file))
  .flatMap(file => {
    const from = folderOf(file)
    const imports = readFileSync(`app/${file}`, 'utf8').matchAll(/'#\/([^']+)'/g)
    return [...imports].map(([, path = '']): Need => ({from, to: folderOf(path), file}))
  })
  .filter(({from, to}) => to !== from && /^(school|features)\//.test(to))

function folderOf(path: string): string {
  return path.split('/', 2).join('/')
}

const shown = (found: readonly Need[]) => found.map(({file, to}) => `${file} needs ${to}`)

test("each folder of the school's records knows only those below it", () => {
  expect(readdirSync('app/school').sort()).toEqual([...order].sort())
  const place = (folder: string) => order.indexOf(folder.replace('school/', ''))
  const wrong = needs.filter(
    ({from, to}) => from.startsWith('school/') && (to.startsWith('features/') || place(to) > place(from)),
  )
  expect(shown(wrong)).toEqual([])
})

test('no features need each other in a ring', () => {
  const seen = new Set<string>()
  const findRing = (folder: string, way: readonly Need[]): readonly Need[] => {
    const start = way.findIndex(({from}) => from === folder)
    if (start >= 0) return way.slice(start)
    if (seen.has(folder)) return []
    seen.add(folder)
    for (const need of needs.filter(({from}) => from === folder)) {
      const ring = findRing(need.to, [...way, need])
      if (ring.length > 0) return ring
    }
    return []
  }
  expect(shown(needs.flatMap(({from}) => findRing(from, [])))).toEqual([])
})
