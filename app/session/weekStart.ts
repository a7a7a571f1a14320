import type {SessionState} from '#/session/SessionState'

/** The day after the weekend; a week without one begins on Saturday. */
export const weekStartDayFromWeekend = (weekendDays: readonly number[]): number =>
  [6, 0, 1, 2, 3, 4, 5].find(day => !weekendDays.includes(day)) ?? 6

export const sessionWeekStartDay = ({weekendDays}: SessionState): number =>
  weekStartDayFromWeekend(weekendDays)
