import {MarkSheetRepository} from '#/features/mark-sheets/MarkSheetRepository'
import type {MarkSheetInfo, YearSheetInfo} from '#/features/mark-sheets/records'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface MarkSheetState {
  readonly termSheet: MarkSheetInfo | undefined
  readonly yearSheet: YearSheetInfo | undefined
}

/** A student's marks of a term and of a year. New ones appear by themselves. */
export class MarkSheetBloc extends LoadingHolder<MarkSheetState> {
  constructor(private readonly repository = service(MarkSheetRepository)) {
    super({termSheet: undefined, yearSheet: undefined})
    this.own(reloadOnNews(this, ['GRADE', 'REPORT_CARD'], ['termSheet', 'yearSheet']))
  }

  loadTermSheet(studentUserId: string, termId: string) {
    const request = () => this.repository.termSheet(studentUserId, termId)
    return this.load('termSheet', request, `${studentUserId} ${termId}`)
  }

  loadYearSheet(studentUserId: string, academicYearId: string) {
    const request = () => this.repository.yearSheet(studentUserId, academicYearId)
    return this.load('yearSheet', request, `${studentUserId} ${academicYearId}`)
  }
}
