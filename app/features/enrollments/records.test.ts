import {expect, test} from 'vitest'
import {enrollmentsByYear, type StudentEnrollmentInfo} from '#/features/enrollments/records'

const enrollment = (id: string, name: string, is_current = false) =>
  ({id, academic_year: {id: `year ${name}`, name, is_current}}) as StudentEnrollmentInfo

test('the present year stands first, then the latest', () => {
  const years = enrollmentsByYear([
    enrollment('a', '2024/2025'),
    enrollment('b', '2027/2028'),
    enrollment('c', '2026/2027', true),
    enrollment('d', '2024/2025'),
  ])
  expect(years.map(year => [year.name, year.enrollments.map(({id}) => id).join()])).toEqual([
    ['2026/2027', 'c'],
    ['2027/2028', 'b'],
    ['2024/2025', 'a,d'],
  ])
})
