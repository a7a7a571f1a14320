import {expect, test} from 'vitest'
import {guessCategoryFromPath} from '#/shell/guessCategoryFromPath'

test.each([
  ['/supervisor/absences/123', 'EXCUSE'],
  ['/Supervisor/Bus/9f1c2d3e-4b5a-6c7d-8e9f-0a1b2c3d4e5f', 'BUS'],
  ['/feedback/12', 'FEEDBACK'],
  ['/x/attendance/report', 'ATTENDANCE'],
  ['/x/report-mark', 'REPORT_CARD'],
  ['/x/0fee0fee0fee0fe', 'FEES'],
  ['/x/0fee0fee0fee0fee', undefined],
  ['/parent/home', undefined],
])('%s is about %s', (path, category) => {
  expect(guessCategoryFromPath(path)).toBe(category)
})
