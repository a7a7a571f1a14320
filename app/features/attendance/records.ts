import type {AttendanceStatus} from '#/api/types.generated'
import type {AttendanceFields} from '#/features/attendance/fragments.generated'

/** A student's attendance on one day. */
export type AttendanceRecord = AttendanceFields

/** A student's mark as it is sent. Without `notes` the stored ones stay. */
export interface AttendanceMark {
  readonly student_user_id: string
  readonly status: AttendanceStatus
  readonly notes?: string
}

/** The students whose status on the server is not the one that was sent. */
export function changedStudentIds(
  sent: readonly AttendanceMark[],
  found: readonly Pick<AttendanceRecord, 'student_user_id' | 'status'>[],
): readonly string[] {
  const statuses = new Map(found.map(record => [record.student_user_id, record.status]))
  return sent
    .filter(({student_user_id, status}) => statuses.get(student_user_id) !== status)
    .map(({student_user_id}) => student_user_id)
}
