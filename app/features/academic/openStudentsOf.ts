import type {SectionOption} from '#/features/academic/records'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/** Opens the list of students with this section chosen. */
export function openStudentsOf({id, name, grade}: SectionOption): void {
  const section = {gradeId: grade.id, gradeName: grade.name, sectionId: id, sectionName: name}
  service(Router).push('/supervisor/students', section)
}
