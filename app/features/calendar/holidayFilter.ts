import {normalizeArabicSearchText} from '#/components/format/normalizeArabicSearchText'
import type {HolidayInfo} from '#/features/calendar/CalendarBloc'

const holidayFilters = ['all', 'upcoming', 'past'] as const
export type HolidayFilter = (typeof holidayFilters)[number]

/** A holiday that begins today is still to come; one that ends today is not past. */
const passes = {
  all: () => true,
  upcoming: ({start_date}: HolidayInfo, today: string) => start_date.slice(0, 10) >= today,
  past: ({end_date}: HolidayInfo, today: string) => end_date.slice(0, 10) < today,
}

export function filterHolidays(
  holidays: readonly HolidayInfo[],
  {filter, query, today}: {filter: HolidayFilter; query: string; today: string},
): readonly HolidayInfo[] {
  const wanted = normalizeArabicSearchText(query)
  return holidays.filter(
    holiday => passes[filter](holiday, today) && normalizeArabicSearchText(holiday.name).includes(wanted),
  )
}
