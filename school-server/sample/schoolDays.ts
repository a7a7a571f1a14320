import {addDays, weekdayOf} from '../service/Clock'
import type {School} from '../service/School'

/** Today and the school days before it, the latest first. */
export function lastSchoolDays({today, settings}: School, count: number): readonly string[] {
  const days: string[] = []
  for (let day = today; days.length < count; day = addDays(day, -1)) {
    if (!settings.weekend_days?.includes(weekdayOf(day))) days.push(day)
  }
  return days
}
