import {lastSchoolDays} from '../../sample/schoolDays'
import type {Call} from '../../service/Call'
import {weekdayOf} from '../../service/Clock'
import {newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {forbidden, invalid} from '../../service/refusals'
import type {School} from '../../service/School'
import type {Attendance, AttendanceStatus, Section} from '../../service/schema.generated'
import {membersOf, yearOn} from '../academic/classes'
import {studentScopeOf} from '../people/scope'
import {countsOf, recordAttendance, tellOfAttendance} from './recordAttendance'
import {resolveCard} from './resolveCard'

export const rules: Rules = {
  queries: {
    attendanceList(call, {input}) {
      call.requirePermission('ATTENDANCE_VIEW', 'ATTENDANCE_RECORD')
      return page(recordsFor(call, input.filter ?? {}), input, newestFirst)
    },

    attendanceSummary(call, filter) {
      call.requirePermission('ATTENDANCE_VIEW')
      return countsOf(recordsFor(call, filter))
    },

    attendanceDaily(call, {date}) {
      call.requirePermission('ATTENDANCE_VIEW')
      const {school} = call
      const day = date ?? school.today
      const records = recordsFor(call, {date_from: day, date_to: day})
      const recorded = new Set(records.map(({student_user_id}) => student_user_id))
      const sections = sectionsFor(call, {date_to: day})
      const isMarked = ({id}: Section) => records.some(record => record.section_id === id)
      // Students who were marked are listed in their class of that day, the others in their present one.
      const students = sections.flatMap(section => [
        ...records.filter(({section_id}) => section_id === section.id),
        ...studentsOf(school, section)
          .filter(({user_id}) => !recorded.has(user_id) && hadJoined(school, user_id, day))
          .map(({user_id}) => ({
            student_user_id: user_id,
            section_id: section.id,
            status: null,
            notes: null,
          })),
      ])
      const excuses = school.AbsenceExcuse.all.filter(
        ({date_from, date_to, status}) => date_from <= day && day <= date_to && status !== 'REJECTED',
      )
      const rows = students
        .map(({student_user_id, section_id, status, notes}) => {
          const excuse = excuses.find(one => one.student_user_id === student_user_id) ?? null
          return {
            student_user_id,
            status,
            notes,
            absence_excuse_id: excuse?.id ?? null,
            student: school.User.find(student_user_id) ?? null,
            section: school.Section.get(section_id),
            excuse,
          }
        })
        .filter(({section, status}) => status !== 'PRESENT' && isMarked(section))
        .sort((one, other) => urgency.indexOf(one.status) - urgency.indexOf(other.status))
      const holiday = school.Holiday.all.find(
        ({start_date, end_date}) => start_date <= day && day <= end_date,
      )
      return {
        date: day,
        is_holiday: !!holiday || !!school.settings.weekend_days?.includes(weekdayOf(day)),
        holiday_name: holiday?.name ?? null,
        not_recorded_count: students.filter(({status}) => !status).length,
        marked_sections_count: sections.filter(isMarked).length,
        total_sections_count: sections.length,
        totals: countsOf(records),
        unmarked_sections: sections.filter(section => !isMarked(section)),
        rows,
      }
    },

    attendanceReport(call, {input}) {
      call.requirePermission('ATTENDANCE_VIEW')
      const {section_id, ...period} = input ?? {}
      const records = recordsFor(call, {...period, section_id})
      const sections = sectionsFor(call, input ?? {}).filter(({id}) => !section_id || id === section_id)
      const rows = byStudent(call.school, records).sort(
        (one, other) => one.attendance_percentage - other.attendance_percentage,
      )
      return {
        ...periodOf(period),
        school_days: daysOf(records).length,
        total_students: Math.max(
          rows.length,
          sections.flatMap(section => studentsOf(call.school, section)).length,
        ),
        totals: countsOf(records),
        rows: rows.slice(0, mostRows),
      }
    },

    attendanceOverview(call, {input}) {
      call.requirePermission('ATTENDANCE_VIEW')
      const {school} = call
      const period = input ?? {}
      const records = recordsFor(call, period)
      return {
        ...periodOf(period),
        school_days: daysOf(records).length,
        totals: countsOf(records),
        by_section: sectionsFor(call, period)
          .map(section => ({
            section_id: section.id,
            student_count: studentsOf(school, section).length,
            section,
            grade: section.grade,
            ...countsOf(records.filter(({section_id}) => section_id === section.id)),
          }))
          .filter(({total}) => total > 0)
          .sort((one, other) => one.attendance_percentage - other.attendance_percentage),
        by_day: daysOf(records).map(date => ({
          date,
          ...countsOf(records.filter(record => record.date === date)),
        })),
        top_absentees: byStudent(school, records)
          .filter(({unexcused_absence}) => unexcused_absence > 0)
          .sort((one, other) => other.unexcused_absence - one.unexcused_absence)
          .slice(0, 10),
      }
    },
  },

  mutations: {
    /** Skips students who have left the section: they are missing in the answer. */
    attendanceBatchRecord(call, {input: {section_id, date, records}}) {
      call.requirePermission('ATTENDANCE_RECORD')
      const {school} = call
      const section = school.Section.get(section_id)
      if (!studentScopeOf(call)({section_id, grade_id: section.grade_id})) throw forbidden()
      if (!/^\d{4}-\d\d-\d\d$/.test(date) || date > school.today) throw invalid('date', notYet)
      const own = new Set(studentsOf(school, section).map(({user_id}) => user_id))
      const stored = records
        .filter(({student_user_id}) => own.has(student_user_id))
        .map(record => recordAttendance(call, {...record, date, section_id}))
      if (stored.length > 0) tellOfAttendance(call, section)
      return stored
    },

    attendanceDelete(call, {id}) {
      call.requirePermission('ATTENDANCE_UPDATE')
      const {school} = call
      const record = school.Attendance.get(id)
      const section = school.Section.get(record.section_id)
      if (!studentScopeOf(call)({section_id: section.id, grade_id: section.grade_id})) throw forbidden()
      const removed = school.Attendance.remove(record)
      tellOfAttendance(call, section)
      return removed
    },

    attendanceScanRecord(call, {input}) {
      call.requirePermission('ATTENDANCE_RECORD')
      const {school} = call
      const {outcome, student, credential} = resolveCard(school, input.value)
      const date = input.date ?? school.today
      const answer = {
        outcome,
        warning: null,
        previous_status: null,
        date,
        student_user_id: student?.user_id ?? null,
        student: student?.user ?? null,
      }
      if (outcome !== 'OK' || !student || !credential) return answer
      const {section, user_id: student_user_id} = student
      if (!section) return {...answer, outcome: 'NO_SECTION'}
      if (!studentScopeOf(call)(student)) return {...answer, outcome: 'OUT_OF_SCOPE'}
      school.StudentCredential.change(credential, {last_used_at: school.service.clock.instant()})
      const previous_status = school.Attendance.where({student_user_id, date})[0]?.status ?? null
      if (previous_status === 'PRESENT' || previous_status === 'LATE')
        return {...answer, outcome: 'ALREADY_RECORDED', previous_status}
      recordAttendance(call, {
        student_user_id,
        date,
        section_id: section.id,
        status: input.status ?? 'PRESENT',
      })
      tellOfAttendance(call, section)
      return {...answer, previous_status, warning: previous_status && 'STATUS_OVERWRITTEN'}
    },
  },

  /** The last school days. Today every other section is still to be marked. */
  sample({full}, random) {
    const [today, ...before] = lastSchoolDays(full, 6)
    const sections = full.Section.where({academic_year_id: full.currentYear!.id})
    for (const [index, {id: section_id}] of sections.entries()) {
      const {teacher_user_id} = full.TeacherAssignment.where({section_id})[0]!
      const days = index % 2 === 0 ? [today!, ...before] : before
      for (const {user_id, enrollment_date} of full.StudentProfile.where({section_id})) {
        const diligence = random.chance(0.03) ? 0.6 : 0.95
        for (const date of days.filter(day => day > enrollment_date!)) {
          full.Attendance.add({
            date,
            created_at: `${date}T05:30:00.000Z`,
            section_id,
            student_user_id: user_id,
            recorded_by_user_id: teacher_user_id,
            status: random.chance(diligence) ? 'PRESENT' : random.pick(otherwise),
          })
        }
      }
    }
  },
}

const otherwise = ['UNEXCUSED_ABSENCE', 'EXCUSED_ABSENCE', 'LATE'] as const

/** The order of the day's list: unexcused absences first, and students who were not marked last. */
const urgency: readonly (AttendanceStatus | null)[] = ['UNEXCUSED_ABSENCE', 'EXCUSED_ABSENCE', 'LATE', null]

/** A report of the whole school names no more students than this. */
const mostRows = 200

const notYet = {ar: 'لا يُسجَّل الحضور ليوم لم يأتِ بعد', en: 'Attendance cannot be taken for a day to come'}

interface RecordFilter {
  readonly date_from?: string | null | undefined
  readonly date_to?: string | null | undefined
  readonly section_id?: string | null | undefined
  readonly student_user_id?: string | null | undefined
  readonly grade_id?: string | null | undefined
}

/** The records that the caller may see. */
function recordsFor(call: Call, filter: RecordFilter): readonly Attendance[] {
  const {section_id, student_user_id, date_from, date_to} = filter
  const seen = new Set(sectionsFor(call, filter).map(({id}) => id))
  return call.school.Attendance.where({section_id, student_user_id}).filter(
    record =>
      seen.has(record.section_id) &&
      (!date_from || date_from <= record.date) &&
      (!date_to || record.date <= date_to),
  )
}

/** The sections that the caller may see, of the year in which the period lies. */
function sectionsFor(call: Call, {grade_id, date_from, date_to}: RecordFilter): readonly Section[] {
  const {school} = call
  const isInScope = studentScopeOf(call)
  const year = yearOn(school, date_to ?? date_from ?? school.today)
  return school.Section.where({academic_year_id: year?.id, grade_id})
    .filter(section => isInScope({section_id: section.id, grade_id: section.grade_id}))
    .toSorted((one, other) => one.grade.order - other.grade.order || one.order - other.order)
}

const studentsOf = (school: School, {id, academic_year_id}: Section) =>
  membersOf(school, {section_id: id, academic_year_id})

const hadJoined = ({StudentProfile}: School, user_id: string, day: string) =>
  StudentProfile.where({user_id}).some(({enrollment_date}) => !enrollment_date || enrollment_date <= day)

const periodOf = ({date_from, date_to}: RecordFilter) => ({
  date_from: date_from ?? null,
  date_to: date_to ?? null,
})

/** The days of the records, the latest first. */
const daysOf = (records: readonly Attendance[]) =>
  [...new Set(records.map(({date}) => date))].sort().reverse()

function byStudent(school: School, records: readonly Attendance[]) {
  const groups = new Map<string, Attendance[]>()
  for (const record of records) {
    const own = groups.get(record.student_user_id)
    if (own) own.push(record)
    else groups.set(record.student_user_id, [record])
  }
  return [...groups].map(([student_user_id, own]) => ({
    student_user_id,
    student: school.User.find(student_user_id) ?? null,
    section: school.Section.find(own.at(-1)!.section_id) ?? null,
    ...countsOf(own),
  }))
}
