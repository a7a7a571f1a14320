import {formatMinutesOfDay} from '#/components/format/formatMinutesOfDay'
import {type BellPeriod, mostPeriods, parseHourMinute} from '#/school/timetable/bellSchedule'

/** A school day in a few numbers. All lengths are in minutes. */
export interface DayPlan {
  /** HH:MM */
  readonly start: string
  readonly count: number
  readonly duration: number
  readonly gap: number
  /** The number of the period after which there is a longer break. */
  readonly longBreakAfter?: number | undefined
  readonly longBreak: number
}

/** The day's periods, one after the other; undefined when the plan makes no sense or goes on past midnight. */
export function generateBellPeriods(plan: DayPlan): readonly BellPeriod[] | undefined {
  const {count, duration, gap, longBreakAfter, longBreak} = plan
  const start = parseHourMinute(plan.start)
  if (start === undefined || count < 1 || count > mostPeriods) return undefined
  if (duration < 1 || gap < 0 || longBreak < 0) return undefined
  const periods: BellPeriod[] = []
  let next = start
  for (let number = 1; number <= count; number++) {
    const end = next + duration
    if (end >= 24 * 60) return undefined
    periods.push({number, start_time: formatMinutesOfDay(next), end_time: formatMinutesOfDay(end)})
    next = end + (number === longBreakAfter ? longBreak : gap)
  }
  return periods
}
