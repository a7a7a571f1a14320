import {expect, test} from 'vitest'
import {hasReportCardDrift} from '#/features/report-cards/hasReportCardDrift'

test.each([
  [87.454, 87.45, false],
  [87.456, 87.45, true],
  [null, null, false],
  [null, 50, true],
  [50, null, true],
  [50, undefined, false],
])('a card of %s whose marks now come to %s', (gpa, live, isTold) => {
  const sheet = live === undefined ? null : {overall_percentage: live}
  expect(hasReportCardDrift({gpa, mark_sheet: sheet, year_mark_sheet: null})).toBe(isTold)
  expect(hasReportCardDrift({gpa, mark_sheet: null, year_mark_sheet: sheet})).toBe(isTold)
})
