import type {DayOfWeek} from '#/api/types.generated'
import {changedFields} from '#/components/changedFields'
import {freePeriodFrom, slotsOfDay} from '#/features/timetable/places'
import {
  type BellSchedule,
  parseHourMinute,
  periodByNumber,
  suggestNextPeriod,
} from '#/school/timetable/bellSchedule'
import type {ScheduleSlotCreateInput, ScheduleSlotUpdateInput} from '#/school/timetable/operations.generated'
import type {ScheduleSlotEntry} from '#/school/timetable/TimetableBloc'
import type {TextKey} from '#/shell/texts/Texts'

/* The fields in the form of a lesson, and their conversion for the server. */

export interface SlotDraft {
  readonly termId: string | undefined
  readonly day: string
  readonly period: number
  /** HH:MM; empty while unknown. */
  readonly start: string
  readonly end: string
  /** The user has set the times: they no longer follow the bell schedule. */
  readonly hasOwnTimes: boolean
  readonly subjectId: string | undefined
  readonly teacherId: string | undefined
  readonly room: string
}

export const newSlot = (termId: string | undefined, day: string, period: number): SlotDraft => ({
  termId,
  day,
  period,
  start: '',
  end: '',
  hasOwnTimes: false,
  subjectId: undefined,
  teacherId: undefined,
  room: '',
})

export const draftOf = (slot: ScheduleSlotEntry): SlotDraft => ({
  termId: slot.term_id,
  day: slot.day_of_week,
  period: Math.max(1, slot.slot_number),
  start: slot.start_time,
  end: slot.end_time,
  hasOwnTimes: false,
  subjectId: slot.subject_id,
  teacherId: slot.teacher_user_id ?? undefined,
  room: slot.room ?? '',
})

/** Whether the lesson's times are those at which the bell rings. */
export function followsBell(
  {day, period, start, end, hasOwnTimes}: SlotDraft,
  schedule: BellSchedule,
): boolean {
  const bell = periodByNumber(schedule, day, period)
  return !hasOwnTimes && bell?.start_time === start && bell.end_time === end
}

/**
 * The lesson in a free period, with that period's times where they are known. One that is `stored` there stays as it
 * is: a colleague may have moved it meanwhile, or the bell schedule.
 */
export function settled(
  draft: SlotDraft,
  taken: ReadonlySet<number>,
  schedule: BellSchedule,
  stored?: SlotDraft,
): SlotDraft {
  if (draft.day === stored?.day && draft.period === stored.period) return draft
  const period = taken.has(draft.period)
    ? (freePeriodFrom(draft.period, taken) ?? draft.period)
    : draft.period
  const bell = draft.hasOwnTimes ? undefined : periodByNumber(schedule, draft.day, period)
  return {...draft, period, ...(bell && {start: bell.start_time, end: bell.end_time})}
}

/** Whether the section has another lesson at the time of this one. */
export const overlaps = (
  {termId, day, start, end}: SlotDraft,
  slots: readonly ScheduleSlotEntry[],
  id: string | undefined,
): boolean =>
  !!start &&
  slotsOfDay(slots, {day, termId}).some(
    slot => slot.id !== id && slot.start_time < end && start < slot.end_time,
  )

/** The lesson to enter after a saved one: the day's next, in the same room. */
export function nextSlot(saved: SlotDraft, taken: ReadonlySet<number>, schedule: BellSchedule): SlotDraft {
  const {day, period: before, start, end} = saved
  const period = freePeriodFrom(before + 1, new Set([...taken, before])) ?? before
  const follows = period === before + 1
  const next = follows ? suggestNextPeriod([{number: 1, start_time: start, end_time: end}], 0) : undefined
  const bell = periodByNumber(schedule, day, period) ?? next
  return {
    ...newSlot(saved.termId, day, period),
    room: saved.room,
    start: bell?.start_time ?? '',
    end: bell?.end_time ?? '',
  }
}

/** The teacher of a newly chosen subject, of those who teach it in the section. */
export function teacherOfSubject(
  assigned: readonly string[],
  chosen: string | undefined,
): string | undefined {
  if (assigned.length === 1) return assigned[0]
  return assigned.length === 0 || assigned.includes(chosen ?? '') ? chosen : undefined
}

/** The problem that keeps the lesson from being saved: an empty field, or another message. */
export function problemOf(
  draft: SlotDraft,
  slot: ScheduleSlotEntry | undefined,
  assigned: readonly string[],
): {readonly missing: TextKey} | {readonly warning: TextKey} | undefined {
  const {termId, start, end, subjectId, teacherId} = draft
  if (!start) return {missing: 'Start Time'}
  if (!end) return {missing: 'End Time'}
  const [begins, ends] = [parseHourMinute(start), parseHourMinute(end)]
  const areTimesNew = !slot || start !== slot.start_time || end !== slot.end_time
  if (areTimesNew && begins !== undefined && ends !== undefined && begins >= ends) {
    return {warning: 'slotForm.endBeforeStart'}
  }
  if (!subjectId) return {missing: 'Subject'}
  if (!termId) return {missing: 'Term'}
  const isTeachingNew = !slot || subjectId !== slot.subject_id || teacherId !== slot.teacher_user_id
  if (teacherId && isTeachingNew && !assigned.includes(teacherId)) {
    return {warning: 'Assign the teacher to the subject before saving'}
  }
  return undefined
}

export const createInputOf = (
  {day, period, start, end, subjectId, teacherId, room}: SlotDraft,
  place: {readonly section_id: string; readonly term_id: string},
): ScheduleSlotCreateInput => ({
  ...place,
  day_of_week: day as DayOfWeek,
  slot_number: period,
  start_time: start,
  end_time: end,
  subject_id: subjectId!,
  ...(teacherId && {teacher_user_id: teacherId}),
  ...(room.trim() && {room: room.trim()}),
})

/**
 * The user's changes of a lesson; undefined without any. Its place is sent as a whole: a colleague may have moved the
 * lesson meanwhile, and half of each place would be wrong for both.
 */
export function changesOf(
  slot: ScheduleSlotEntry,
  {day, period, start, end, subjectId, teacherId, room}: SlotDraft,
): Omit<ScheduleSlotUpdateInput, 'id'> | undefined {
  const newRoom = room.trim()
  const place = {day_of_week: day as DayOfWeek, slot_number: period, start_time: start, end_time: end}
  const changes = {
    ...(changedFields(slot, place) && place),
    ...(subjectId !== slot.subject_id && {subject_id: subjectId!}),
    ...(teacherId !== (slot.teacher_user_id ?? undefined) &&
      (teacherId ? {teacher_user_id: teacherId} : {clear_teacher: true})),
    ...(newRoom !== (slot.room ?? '') && (newRoom ? {room: newRoom} : {clear_room: true})),
  }
  return Object.keys(changes).length > 0 ? changes : undefined
}
