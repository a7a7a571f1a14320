import * as operations from '#/features/mark-sheets/operations.generated'
import {type MarkReportInput, markReport} from '#/features/reports/operations.generated'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** The results of a student, and those of a class, as the server works them out. */
export class MarkSheetRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  termSheet(studentUserId: string, termId: string) {
    return this.api.runGraphQLQuery(operations.markSheet, {studentUserId, termId})
  }

  yearSheet(studentUserId: string, academicYearId: string) {
    return this.api.runGraphQLQuery(operations.yearMarkSheet, {studentUserId, academicYearId})
  }

  /** The results of a term, or of a whole year. */
  markReport(input: MarkReportInput) {
    return this.api.runGraphQLQuery(markReport, {input})
  }
}
