import type {SessionState} from '#/session/SessionState'
import {sessionWeekStartDay} from '#/session/weekStart'

/** All seven days, 0 being Sunday, from the one on which the school's week begins. */
export const schoolWeekDayOrder = (session: SessionState): readonly number[] =>
  [0, 1, 2, 3, 4, 5, 6].map(offset => (sessionWeekStartDay(session) + offset) % 7)
