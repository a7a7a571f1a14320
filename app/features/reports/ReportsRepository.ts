import {
  type AttendanceOverviewInput,
  attendanceDaily,
  attendanceOverview,
} from '#/features/attendance/operations.generated'
import {type AttendanceReportInput, attendanceReport} from '#/features/reports/operations.generated'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** What the server reckons from the school's records. */
export class ReportsRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  /** The school's today without a date. */
  attendanceDaily(date?: string) {
    return this.api.runGraphQLQuery(attendanceDaily, {date})
  }

  /** Of one section, one grade or the whole school. */
  attendanceReport(input: AttendanceReportInput) {
    return this.api.runGraphQLQuery(attendanceReport, {input})
  }

  attendanceOverview(input: AttendanceOverviewInput) {
    return this.api.runGraphQLQuery(attendanceOverview, {input})
  }
}
