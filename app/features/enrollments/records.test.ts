import {expect, test} from 'vitest'
import {enrollmentsByYear, openYearsOf, type StudentEnrollmentInfo} from '#/features/enrollments/records'
import type {AcademicYearInfo} from '#/school/academic/records'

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

test('a year that has begun takes students before the school has moved on to it', () => {
  const year = (id: string, end_date: string, is_current = false) =>
    ({id, end_date, is_current}) as AcademicYearInfo
  const years = [year('next', '2027-06-15'), year('present', '2026-08-31', true), year('over', '2025-06-15')]
  expect(openYearsOf(years, '2026-09-05').map(({id}) => id)).toEqual(['present', 'next'])
})
