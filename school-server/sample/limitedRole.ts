import type {School} from '../service/School'

/** A role that a school made for itself: its holder sees students and records attendance, and nothing else. */
export const limitedRole = 'مسؤول الحضور'

export function addLimitedRole(school: School) {
  school.SchoolRole.add({
    name: limitedRole,
    description: 'يسجّل الحضور والغياب كل صباح',
    permissions: [
      'ATTENDANCE_RECORD',
      'ATTENDANCE_UPDATE',
      'ATTENDANCE_VIEW',
      'SECTION_VIEW',
      'STUDENT_VIEW',
    ],
    is_school_wide: true,
  })
}
