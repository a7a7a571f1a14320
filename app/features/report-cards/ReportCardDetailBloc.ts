import {ReportCardRepository} from '#/features/report-cards/ReportCardRepository'
import type {ReportCardDetail} from '#/features/report-cards/records'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface ReportCardDetailState {
  readonly card: ReportCardDetail | undefined
}

/** One report card with its marks. When these change, it is told. */
export class ReportCardDetailBloc extends LoadingHolder<ReportCardDetailState> {
  constructor(private readonly repository = service(ReportCardRepository)) {
    super({card: undefined})
    this.own(reloadOnNews(this, ['REPORT_CARD', 'GRADE'], ['card']))
  }

  loadReportCardDetail(id: string) {
    return this.load('card', () => this.repository.get(id), id)
  }

  publishReportCardDetail(id: string, confirmIncomplete: boolean) {
    return this.change(() => this.repository.publish(id, confirmIncomplete), 'card')
  }

  /** Makes the card again from the present marks; its remarks stay. */
  reissueReportCard({kind, student_user_id, term_id, academic_year_id}: ReportCardDetail) {
    const period = kind === 'YEAR' ? {academic_year_id} : {term_id}
    return this.change(() => this.repository.generate({kind, student_user_id, ...period}), 'card')
  }
}
