import {MarkSheetRepository} from '#/features/mark-sheets/MarkSheetRepository'
import type {MarkReportData} from '#/features/mark-sheets/records'
import type {MarkReportInput} from '#/features/reports/operations.generated'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface MarkReportState {
  readonly report: MarkReportData | undefined
}

/** The results of a section. New marks appear by themselves. */
export class MarkReportBloc extends LoadingHolder<MarkReportState> {
  constructor(private readonly repository = service(MarkSheetRepository)) {
    super({report: undefined})
    this.own(reloadOnNews(this, ['GRADE'], ['report']))
  }

  loadMarkReport(input: MarkReportInput) {
    return this.load('report', () => this.repository.markReport(input), JSON.stringify(input))
  }
}
