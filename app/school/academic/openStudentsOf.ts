import type {SectionChoice} from '#/school/academic/records'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/** Opens the list of students with this section chosen; resolves once it is left. */
export function openStudentsOf({id, name, grade}: SectionChoice): Promise<unknown> {
  const section = {gradeId: grade?.id, gradeName: grade?.name, sectionId: id, sectionName: name}
  return service(Router).push('/supervisor/students', section)
}
