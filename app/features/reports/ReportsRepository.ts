import * as operations from '#/features/reports/operations.generated'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** The reports that the server works out. */
export class ReportsRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  /** The school's today without a date. */
  attendanceDaily(date?: string) {
    return this.api.runGraphQLQuery(operations.attendanceDaily, {date})
  }

  /** For one section, one grade or the whole school. */
  attendanceReport(input: operations.AttendanceReportInput) {
    return this.api.runGraphQLQuery(operations.attendanceReport, {input})
  }

  attendanceOverview(input: operations.AttendanceOverviewInput) {
    return this.api.runGraphQLQuery(operations.attendanceOverview, {input})
  }
}
