import {fullNameOf} from '#/session/fullNameOf'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

interface StudentRow {
  readonly student_user_id: string
  readonly student: {readonly first_name: string | null; readonly last_name: string | null} | null
}

/** Opens the attendance of the student in a report's row. */
export const openStudentHistory = ({student_user_id, student}: StudentRow): unknown =>
  service(Router).push('/supervisor/attendance/history', {
    studentUserId: student_user_id,
    studentName: student ? fullNameOf(student) : '',
  })
