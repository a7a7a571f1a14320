import type {Call} from '../../service/Call'
import type {School} from '../../service/School'
import type {
  Attendance,
  AttendanceBatchRecordInputRecords,
  AttendanceStatus,
  AttendanceSummary,
  Section,
  User,
} from '../../service/schema.generated'
import {notifyAnew} from '../messages/notify'

interface AttendanceMark extends AttendanceBatchRecordInputRecords {
  readonly date: string
  readonly section_id: string
}

/** A student has one record a day, which a later one replaces. Its note stays as long as the status does. */
export function recordAttendance({school, user}: Call, {notes, ...mark}: AttendanceMark): Attendance {
  const {student_user_id, date, status} = mark
  const [known] = school.Attendance.where({student_user_id, date})
  const isSame = notes === undefined && known?.status === status
  const values = {...mark, notes: isSame ? undefined : notes || null, recorded_by_user_id: user.id}
  return known ? school.Attendance.change(known, values) : school.Attendance.add(values)
}

/** Counts for every list and report, so that their figures agree. */
export function countsOf(records: readonly {readonly status: AttendanceStatus}[]): AttendanceSummary {
  const count = (status: AttendanceStatus) => records.filter(record => record.status === status).length
  const [present, late, total] = [count('PRESENT'), count('LATE'), records.length]
  return {
    total,
    present,
    late,
    excused_absence: count('EXCUSED_ABSENCE'),
    unexcused_absence: count('UNEXCUSED_ABSENCE'),
    attendance_percentage: total === 0 ? 0 : ((present + late) / total) * 100,
  }
}

/** The general supervisors and the section's teachers, without the user who made the change. */
export function staffOf(school: School, section_id: string | null, actor: User): readonly User[] {
  const teachers = school.TeacherAssignment.where({section_id}).map(({teacher_user_id}) => teacher_user_id)
  const people = [
    ...school.User.where({role: 'GENERAL_SUPERVISOR'}),
    ...school.User.these([...new Set(teachers)]),
  ]
  return people.filter(({id}) => id !== actor.id)
}

/** Each section has one notice a day, which every change renews: at the gate there is a change each second. */
export function tellOfAttendance({school, user}: Call, {id, name, grade}: Section) {
  const place = `${grade.name} – ${name}`
  notifyAnew(school, staffOf(school, id, user), {
    title: {ar: `حضور اليوم: ${place}`, en: `Today’s attendance: ${place}`},
    category: 'ATTENDANCE',
    entity_type: 'section',
    entity_id: id,
    sender: user,
  })
}
