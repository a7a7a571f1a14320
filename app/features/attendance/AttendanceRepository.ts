import * as operations from '#/features/attendance/operations.generated'
import type {AttendanceMark} from '#/features/attendance/records'
import {absenceExcuseList} from '#/features/excuses/operations.generated'
import type {AbsenceExcuse} from '#/features/excuses/records'
import {fetchAllPages, fetchAllPagesWithTotal} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {newestFirst} from '#/session/newestFirst'
import {service} from '#/shell/service'

export type AttendanceFilter = operations.AttendanceListInputFilter

const pageSize = 20

/** The students' attendance on the server. */
export class AttendanceRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  listAttendance(filter: AttendanceFilter, offset: number, limit = pageSize) {
    const input = {filter, limit, offset, order: newestFirst}
    return this.api.runGraphQLQuery(operations.attendanceList, {input})
  }

  listAllAttendance(filter: AttendanceFilter) {
    return fetchAllPagesWithTotal(({offset, limit}) => this.listAttendance(filter, offset, limit))
  }

  /** Students who are not in the section any more are missing from the answer. */
  recordBatch(section_id: string, date: string, records: readonly AttendanceMark[]) {
    return this.api.runGraphQLMutation(operations.attendanceBatchRecord, {
      input: {section_id, date, records},
    })
  }

  deleteAttendance(id: string) {
    return this.api.runGraphQLMutation(operations.attendanceDelete, {id})
  }

  /** One student's figures in a period. */
  loadSummary(variables: operations.AttendanceSummaryVariables) {
    return this.api.runGraphQLQuery(operations.attendanceSummary, variables)
  }

  /** The excuses for a day that were not rejected, by student; of several the first. */
  async loadDayExcuses(section_id: string, date: string): Promise<ReadonlyMap<string, AbsenceExcuse>> {
    const filter = {covers_date: date, section_id, statuses: ['PENDING', 'APPROVED']} as const
    const excuses = await fetchAllPages(page =>
      this.api.runGraphQLQuery(absenceExcuseList, {input: {filter, ...page}}),
    )
    return new Map([...excuses].reverse().map(excuse => [excuse.student_user_id, excuse]))
  }
}
