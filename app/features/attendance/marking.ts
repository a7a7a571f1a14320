import type {AttendanceMark, AttendanceRecord} from '#/features/attendance/records'
import type {MarkStatus} from '#/school/attendance/statusLooks'

/** A mark that the user has entered for one student and not sent yet. */
export interface MarkEntry {
  readonly status?: MarkStatus
  readonly notes?: string
  /** Marked together with all unmarked students: a colleague's record counts more. */
  readonly isOfRest?: boolean
}

export type MarkEntries = ReadonlyMap<string, MarkEntry>

/** The section's records of the day on the server, by student. */
export type DayRecords = ReadonlyMap<string, RecordedMark>

type RecordedMark = Pick<AttendanceRecord, 'status' | 'notes'>

/** With an excuse an absence is an excused one. The present status is always offered. */
export function offeredStatuses(hasExcuse: boolean, current: string | undefined): readonly MarkStatus[] {
  return [
    'PRESENT',
    'LATE',
    ...(hasExcuse || current === 'EXCUSED_ABSENCE' ? (['EXCUSED_ABSENCE'] as const) : []),
    ...(!hasExcuse || current === 'UNEXCUSED_ABSENCE' ? (['UNEXCUSED_ABSENCE'] as const) : []),
  ]
}

/** A student's status by now; undefined while there is none. */
export const statusOf = (studentId: string, records: DayRecords, entries: MarkEntries) =>
  markedStatus(records.get(studentId), entries.get(studentId))

export const markedStatus = (record: Pick<AttendanceRecord, 'status'> | undefined, entry?: MarkEntry) =>
  entry?.isOfRest ? (record?.status ?? entry.status) : (entry?.status ?? record?.status)

/** Whether the school has this mark. A note may still be being typed: it counts letter by letter. */
export function isStored(entry: MarkEntry, record: RecordedMark | undefined): boolean {
  if (!record || markedStatus(record, entry) !== record.status) return false
  const stored = record.notes ?? ''
  return record.status !== 'EXCUSED_ABSENCE' || (entry.notes ?? stored) === stored
}

/** The marks to send: only the changed ones, so that two people can mark one class. */
export function changedMarks(
  studentIds: readonly string[],
  records: DayRecords,
  entries: MarkEntries,
): readonly AttendanceMark[] {
  return studentIds.flatMap(student_user_id => {
    const stored = records.get(student_user_id)
    const status = statusOf(student_user_id, records, entries)
    if (!status) return []
    // A note belongs to an excused absence.
    const typed = status === 'EXCUSED_ABSENCE' ? entries.get(student_user_id)?.notes?.trim() : undefined
    const hasNewNote = typed !== undefined && typed !== (stored?.notes ?? '')
    if (status === stored?.status && !hasNewNote) return []
    return {student_user_id, status, ...(hasNewNote && {notes: typed})}
  })
}
