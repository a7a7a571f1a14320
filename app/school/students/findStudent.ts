import type {Ids} from '#/shell/router/readExtra'
import {service} from '#/shell/service'

/** For pages that are opened with a student: finds the student again after a reload. */
export async function findStudent({id}: Ids) {
  const {StudentsRepository} = await import('#/school/students/StudentsRepository')
  return service(StudentsRepository).getStudent(id!)
}
