import {type AttendanceFilter, AttendanceRepository} from '#/features/attendance/AttendanceRepository'
import type {AttendanceSummary, AttendanceSummaryVariables} from '#/features/attendance/operations.generated'
import {type AttendanceMark, type AttendanceRecord, changedStudentIds} from '#/features/attendance/records'
import type {AbsenceExcuse} from '#/features/excuses/records'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {tellOwnNews} from '#/school/notifications/tellOwnNews'
import type {StudentSummary} from '#/school/students/records'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {mayHaveArrived} from '#/session/AppException'
import {service} from '#/shell/service'
import type {ListPage} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface AttendanceState {
  /** For a section's day all records, for a history those loaded so far. */
  readonly records: ListPage<AttendanceRecord>
  /** All students of the section. */
  readonly students: readonly StudentSummary[]
  /** The excuses for the marked day that were not rejected, by student. */
  readonly excuses: ReadonlyMap<string, AbsenceExcuse>
  readonly summary: AttendanceSummary | undefined
}

/** The daily attendance of a section, or of one student. */
export class AttendanceBloc extends LoadingHolder<AttendanceState> {
  constructor(
    private readonly repository = service(AttendanceRepository),
    private readonly students = service(StudentsRepository),
  ) {
    super({records: {items: [], total: 0}, students: [], excuses: new Map(), summary: undefined})
    this.own(reloadOnNews(this, ['ATTENDANCE', 'EXCUSE'], ['records', 'summary', 'excuses']))
  }

  /** Loads a history page by page; for marking a day, all at once. */
  loadAttendance(filter: AttendanceFilter, {forMarking = false} = {}) {
    const of = JSON.stringify(filter)
    return forMarking
      ? this.load('records', () => this.repository.listAllAttendance(filter), of)
      : this.loadPages('records', (...page) => this.repository.listAttendance(filter, ...page), of)
  }

  loadSectionStudents(section_id: string) {
    return this.load('students', () => this.students.listAllStudents({section_id}), section_id)
  }

  loadSectionExcuses(sectionId: string, date: string) {
    const request = () => this.repository.loadDayExcuses(sectionId, date)
    return this.load('excuses', request, `${sectionId} ${date}`)
  }

  loadAttendanceSummary(variables: AttendanceSummaryVariables) {
    const request = () => this.repository.loadSummary(variables)
    return this.load('summary', request, JSON.stringify(variables))
  }

  /**
   * Students in `rest` were marked together: those who have a record by now keep it. Answers with the students whose
   * stored status is another one than was sent: a colleague may have changed it.
   */
  submitAttendance(
    section_id: string,
    date: string,
    marks: readonly AttendanceMark[],
    rest: ReadonlySet<string>,
  ): Promise<readonly string[]> {
    const day = {section_id, date_from: date, date_to: date}
    return this.change(async () => {
      let found: readonly AttendanceRecord[] | undefined
      const read = () =>
        this.load(
          'records',
          async () => {
            const records = await this.repository.listAllAttendance(day)
            found = records.items
            return records
          },
          JSON.stringify(day),
        )
      // The page may not have heard of these records, for want of a network or since another window made them.
      const recorded = rest.size > 0 ? (await this.repository.listAllAttendance(day)).items : []
      const keeps = new Set(recorded.map(record => record.student_user_id).filter(id => rest.has(id)))
      const sent = marks.filter(mark => !keeps.has(mark.student_user_id))
      const record = () =>
        this.repository.recordBatch(section_id, date, sent).catch(error => {
          if (mayHaveArrived(error)) void read()
          throw error
        })
      const stored = sent.length > 0 ? await record() : []
      this.#showStored(stored)
      await read()
      return changedStudentIds(sent, found ?? stored)
    })
  }

  /** Shows the records that were stored, also when the day cannot be loaded again. */
  #showStored(stored: readonly AttendanceRecord[]) {
    const ids = new Set(stored.map(({id}) => id))
    const items = [...this.state.records.items.filter(({id}) => !ids.has(id)), ...stored]
    this.emit({records: {items, total: items.length}})
  }

  deleteAttendance({id}: AttendanceRecord) {
    const remove = () => this.repository.deleteAttendance(id).finally(() => tellOwnNews('ATTENDANCE'))
    return this.remove(remove, 'records', 'summary')
  }
}
