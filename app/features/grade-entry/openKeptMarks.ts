import type {MarkedPlace} from '#/features/grade-entry/unsentGrades'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/** Opens the page for marks that wait, in place of the one that lists them. */
export function openKeptMarks({marked, ...place}: MarkedPlace): void {
  const id = marked.slice(2)
  const target = marked.startsWith('a:') ? {assessmentId: id} : {seriesId: id}
  service(Router).replace('/supervisor/grade-entry', {...place, ...target})
}
