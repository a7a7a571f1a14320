import type {Ids} from '#/shell/router/readExtra'
import {service} from '#/shell/service'

/** For pages that are opened with a student: finds the student again after a reload. */
export async function findStudent({id}: Ids) {
  const {StudentsRepository} = await import('#/school/students/StudentsRepository')
  return service(StudentsRepository).getStudent(id!)
}

/** For pages that may be opened with a student's id and name: finds the name again. */
export async function findStudentName(ids: Ids) {
  const studentUserId = ids.studentUserId!
  if (!studentUserId) return {...ids, studentUserId}
  const [{StudentsRepository}, {studentDisplayName}] = await Promise.all([
    import('#/school/students/StudentsRepository'),
    import('#/school/students/records'),
  ])
  // The page can do without the name.
  const student = await service(StudentsRepository)
    .getStudentProfileByUser(studentUserId)
    .catch(() => null)
  return {...ids, studentUserId, studentName: student ? studentDisplayName(student) : undefined}
}
