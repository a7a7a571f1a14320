import {expect, test} from 'vitest'
import type {HolidayInfo} from '#/features/calendar/CalendarBloc'
import {filterHolidays, type HolidayFilter} from '#/features/calendar/holidayFilter'

const holiday = (name: string, start_date: string, end_date: string) =>
  ({name, start_date, end_date}) as HolidayInfo

const holidays = [
  holiday('from today', '2026-03-03', '2026-03-05'),
  holiday('since yesterday', '2026-03-02', '2026-03-04'),
  holiday('until today', '2026-03-01', '2026-03-03'),
  holiday('عيد الأم', '2026-03-01', '2026-03-02'),
]

test.each<[HolidayFilter, string, string[]]>([
  ['all', '', ['from today', 'since yesterday', 'until today', 'عيد الأم']],
  ['upcoming', '', ['from today']],
  ['past', '', ['عيد الأم']],
  ['all', 'TODAY ', ['from today', 'until today']],
  ['all', 'الام', ['عيد الأم']],
])('of %s holidays, "%s" finds %j', (filter, query, names) => {
  const found = filterHolidays(holidays, {filter, query, today: '2026-03-03'})
  expect(found.map(({name}) => name)).toEqual(names)
})
