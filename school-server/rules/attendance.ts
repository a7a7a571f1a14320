import type {Rules} from '../Rules'
import {lastSchoolDays} from '../sample/schoolDays'

export const rules: Rules = {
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
