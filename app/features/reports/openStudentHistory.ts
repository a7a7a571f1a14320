import {fullNameOf} from '#/session/fullNameOf'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

interface StudentRow {
  readonly student_user_id: string
  readonly student: {readonly first_name: string | null; readonly last_name: string | null} | null
}

/** Every row of a report that names a student leads to their attendance. */
export const openStudentHistory = ({student_user_id, student}: StudentRow): unknown =>
  service(Router).push('/supervisor/attendance/history', {
    studentUserId: student_user_id,
    studentName: student ? fullNameOf(student) : '',
  })
