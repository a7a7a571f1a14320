import {markSheet, yearMarkSheet} from '#/features/mark-sheets/operations.generated'
import {SchoolApi} from '#/session/SchoolApi'
import {service} from '#/shell/service'

/** All marks of a student, as the server works them out. */
export class MarkSheetRepository {
  constructor(private readonly api = service(SchoolApi)) {}

  termSheet(studentUserId: string, termId: string) {
    return this.api.runGraphQLQuery(markSheet, {studentUserId, termId})
  }

  yearSheet(studentUserId: string, academicYearId: string) {
    return this.api.runGraphQLQuery(yearMarkSheet, {studentUserId, academicYearId})
  }
}
