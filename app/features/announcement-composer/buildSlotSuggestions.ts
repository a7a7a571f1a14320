import {parseHourMinute} from '#/features/announcement-composer/composerState'
import {weekdayNames, weekdayOffsetFromWeekStart} from '#/school/timetable/schoolWeek'
import type {ScheduleSlotEntry} from '#/school/timetable/TimetableBloc'
import type {SessionState} from '#/session/SessionState'

/** A lesson whose time and room an announcement can take over. */
export interface SlotSuggestion {
  readonly id: string
  /** 0 is Sunday; undefined for a day that this program does not know. */
  readonly day: number | undefined
  readonly dayName: string
  /** As the server writes it. */
  readonly startText: string
  readonly start: string
  readonly end: string | undefined
  readonly place: string | undefined
}

/** The lessons of a subject, in the order of the school's week. */
export function buildSlotSuggestions(
  slots: readonly ScheduleSlotEntry[],
  subjectId: string,
  session: SessionState,
): readonly SlotSuggestion[] {
  const dayOf = (name: string) => {
    const day = (weekdayNames as readonly string[]).indexOf(name)
    return day < 0 ? undefined : day
  }
  const placeOf = ({day_of_week}: ScheduleSlotEntry) => {
    const day = dayOf(day_of_week)
    return day === undefined ? 7 : weekdayOffsetFromWeekStart(session, day)
  }
  return slots
    .filter(({subject_id}) => subject_id === subjectId)
    .sort((one, other) => placeOf(one) - placeOf(other) || one.slot_number - other.slot_number)
    .flatMap(slot => {
      const start = parseHourMinute(slot.start_time)
      if (!start) return []
      return {
        id: slot.id,
        day: dayOf(slot.day_of_week),
        dayName: slot.day_of_week,
        startText: slot.start_time,
        start,
        end: parseHourMinute(slot.end_time),
        place: slot.room ?? undefined,
      }
    })
}
