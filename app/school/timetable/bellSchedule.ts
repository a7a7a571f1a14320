import type {DayOfWeek} from '#/api/types.generated'
import {formatMinutesOfDay} from '#/components/format/formatMinutesOfDay'
import {dayNameLabel, weekdayNumber} from '#/school/timetable/schoolWeek'
import type {TextKey, Texts} from '#/shell/texts/Texts'

/** A lesson's place in the school day. Its times are HH:MM. */
export interface BellPeriod {
  readonly number: number
  readonly start_time: string
  readonly end_time: string
}

/** The periods of a weekday that differs from the others. */
export interface BellDayOverride {
  readonly day_of_week: DayOfWeek
  readonly periods: readonly BellPeriod[]
}

/** When the school's lessons begin and end. */
export interface BellSchedule {
  readonly periods: readonly BellPeriod[]
  readonly day_overrides: readonly BellDayOverride[]
}

export const emptyBellSchedule: BellSchedule = {periods: [], day_overrides: []}

export const mostPeriods = 20

/**
 * The schedule of the session or of a reply, its periods in order; the empty one when its times contradict each other.
 */
export function parseBellSchedule(schedule: BellSchedule | null, {isChecked = true} = {}): BellSchedule {
  if (!schedule) return emptyBellSchedule
  const periods = inOrder(schedule.periods)
  const day_overrides = schedule.day_overrides.map(day => ({
    day_of_week: day.day_of_week,
    periods: inOrder(day.periods),
  }))
  const isFaulty = [periods, ...day_overrides.map(day => day.periods)].some(validatePeriods)
  return isChecked && isFaulty ? emptyBellSchedule : {periods, day_overrides}
}

const inOrder = (periods: readonly BellPeriod[]): readonly BellPeriod[] =>
  periods
    .map(({number, start_time, end_time}) => ({number, start_time, end_time}))
    .sort((one, other) => one.number - other.number)

export const bellScheduleIsEmpty = ({periods}: BellSchedule): boolean => periods.length === 0

export const periodsForDay = ({periods, day_overrides}: BellSchedule, day: string): readonly BellPeriod[] =>
  day_overrides.find(({day_of_week}) => day_of_week === day)?.periods ?? periods

export const periodByNumber = (schedule: BellSchedule, day: string, number: number): BellPeriod | undefined =>
  periodsForDay(schedule, day).find(period => period.number === number)

/** 07:30 as minutes since midnight; undefined for any other text. */
export function parseHourMinute(text: string): number | undefined {
  const [, hour, minute] = /^([01]\d|2[0-3]):([0-5]\d)$/.exec(text.trim()) ?? []
  return hour === undefined ? undefined : Number(hour) * 60 + Number(minute)
}

/** 0 where a time cannot be read. */
export function durationMinutes({start_time, end_time}: BellPeriod): number {
  const [start, end] = [parseHourMinute(start_time), parseHourMinute(end_time)]
  return start === undefined || end === undefined ? 0 : end - start
}

export const renumberPeriods = (periods: readonly BellPeriod[]): readonly BellPeriod[] =>
  periods.map((period, index) => ({...period, number: index + 1}))

type PeriodProblemKind = keyof typeof problemTexts

export interface PeriodProblem {
  readonly kind: PeriodProblemKind
  /** Where the faulty period stands in the order of the numbers. */
  readonly index?: number
}

const problemTexts = {
  empty: 'periods.problem.empty',
  tooMany: 'periods.problem.tooMany',
  badStart: 'periods.problem.time',
  badEnd: 'periods.problem.time',
  endNotAfterStart: 'periods.problem.end',
  overlap: 'periods.problem.overlap',
} as const satisfies {readonly [kind: string]: TextKey}

/** The first problem of a day's periods; undefined when there is none. */
export function validatePeriods(periods: readonly BellPeriod[]): PeriodProblem | undefined {
  if (periods.length === 0) return {kind: 'empty'}
  if (periods.length > mostPeriods) return {kind: 'tooMany'}
  let earliest = 0
  for (const [index, {start_time, end_time}] of inOrder(periods).entries()) {
    const start = parseHourMinute(start_time)
    const end = parseHourMinute(end_time)
    if (start === undefined) return {kind: 'badStart', index}
    if (end === undefined) return {kind: 'badEnd', index}
    if (start >= end) return {kind: 'endNotAfterStart', index}
    if (start < earliest) return {kind: 'overlap', index}
    earliest = end
  }
  return undefined
}

/** The text for a problem; `day` names the weekday whose own periods they are. */
export function periodProblemText({kind, index = -1}: PeriodProblem, texts: Texts, day?: string): string {
  const text = texts.t(problemTexts[kind], {n: index + 1})
  return day && weekdayNumber(day) >= 0 ? `${dayNameLabel(day, texts)}: ${text}` : text
}

/** A period as long as the last one, after the same break; undefined when the day is too short for it. */
export function suggestNextPeriod(periods: readonly BellPeriod[], usualBreak = 5): BellPeriod | undefined {
  const last = periods.at(-1)
  const beforeLast = periods.at(-2)
  if (!last) return {number: 1, start_time: '08:00', end_time: '08:45'}
  const length = durationMinutes(last)
  if (length <= 0) return undefined
  const lastBreak = beforeLast && breakBetween(beforeLast, last)
  const start = parseHourMinute(last.end_time)! + (lastBreak ?? usualBreak)
  if (start + length >= 24 * 60) return undefined
  return {
    number: periods.length + 1,
    start_time: formatMinutesOfDay(start),
    end_time: formatMinutesOfDay(start + length),
  }
}

/** Undefined where one period ends after the other begins, or a time is unknown. */
function breakBetween(one: BellPeriod, next: BellPeriod): number | undefined {
  const minutes = parseHourMinute(next.start_time)! - (parseHourMinute(one.end_time) ?? Number.NaN)
  return minutes >= 0 ? minutes : undefined
}
