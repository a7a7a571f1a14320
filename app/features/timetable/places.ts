import {mostPeriods} from '#/school/timetable/bellSchedule'
import type {ScheduleSlotEntry} from '#/school/timetable/TimetableBloc'

/* A lesson's place in a section's week: a term, a weekday and the number of a period. */

interface Day {
  readonly day: string
  /** Without it, the lessons of all terms. */
  readonly termId: string | undefined
}

const areOn =
  ({day, termId}: Day) =>
  ({day_of_week, term_id}: ScheduleSlotEntry) =>
    day_of_week === day && (termId === undefined || term_id === termId)

/** The day's lessons one after the other, of all sections or of one. */
export const slotsOfDay = (
  slots: readonly ScheduleSlotEntry[],
  {sectionId, ...day}: Day & {readonly sectionId?: string | undefined},
): readonly ScheduleSlotEntry[] =>
  slots
    .filter(areOn(day))
    .filter(({section_id}) => sectionId === undefined || section_id === sectionId)
    .sort((one, other) => one.slot_number - other.slot_number)

/** The periods that have a lesson, without the one that is being changed. */
export const takenPeriods = (
  slots: readonly ScheduleSlotEntry[],
  day: Day,
  changedId?: string,
): ReadonlySet<number> =>
  new Set(
    slots
      .filter(areOn(day))
      .filter(({id}) => id !== changedId)
      .map(({slot_number}) => slot_number),
  )

const periodNumbers = Array.from({length: mostPeriods}, (_, index) => index + 1)

/** The next free period from a number on, else the day's first; undefined when all are taken. */
export const freePeriodFrom = (number: number, taken: ReadonlySet<number>): number | undefined => {
  const free = periodNumbers.filter(candidate => !taken.has(candidate))
  return free.find(candidate => candidate >= number) ?? free[0]
}
