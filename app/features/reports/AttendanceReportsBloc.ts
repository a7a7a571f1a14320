import type {
  AttendanceDaily,
  AttendanceOverview,
  AttendanceReport,
  AttendanceReportInput,
} from '#/features/reports/operations.generated'
import {ReportsRepository} from '#/features/reports/ReportsRepository'
import type {PeriodRange} from '#/school/academic/periodDateRange'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface AttendanceReportsState {
  /** One day in the whole school. */
  readonly daily: AttendanceDaily | undefined
  /** One section in a period; without one, a grade or the whole school. */
  readonly section: AttendanceReport | undefined
  /** The school, or one grade, in a period. */
  readonly overview: AttendanceOverview | undefined
}

type ReportPlace = Pick<AttendanceReportInput, 'section_id' | 'grade_id'>

/** The reports on attendance. They are loaded again when attendance is recorded. */
export class AttendanceReportsBloc extends LoadingHolder<AttendanceReportsState> {
  constructor(private readonly repository = service(ReportsRepository)) {
    super({daily: undefined, section: undefined, overview: undefined})
    this.own(reloadOnNews(this, ['ATTENDANCE', 'EXCUSE'], ['daily', 'section', 'overview']))
  }

  /** The school's today without a date. */
  loadDailyAttendance(date?: string) {
    return this.load('daily', () => this.repository.attendanceDaily(date), date)
  }

  /** Without a period the server chooses one. */
  loadAttendanceReport(place: ReportPlace, period: PeriodRange | undefined) {
    const input = {...place, ...datesOf(period)}
    return this.load('section', () => this.repository.attendanceReport(input), JSON.stringify(input))
  }

  /** Without a grade, for the whole school. */
  loadAttendanceOverview(grade_id: string | undefined, period: PeriodRange | undefined) {
    const input = {...(grade_id && {grade_id}), ...datesOf(period)}
    return this.load('overview', () => this.repository.attendanceOverview(input), JSON.stringify(input))
  }
}

const datesOf = (period: PeriodRange | undefined) => period && {date_from: period.from, date_to: period.to}
