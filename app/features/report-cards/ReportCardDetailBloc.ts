import {ReportCardRepository} from '#/features/report-cards/ReportCardRepository'
import type {ReportCardDetail} from '#/features/report-cards/records'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {ApiException} from '#/session/AppException'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface ReportCardDetailState {
  /** Null when there is none, or none that this user may see. */
  readonly card: ReportCardDetail | null | undefined
}

/** One report card with its marks. It is loaded again when these change. */
export class ReportCardDetailBloc extends LoadingHolder<ReportCardDetailState> {
  constructor(private readonly repository = service(ReportCardRepository)) {
    super({card: undefined})
    this.own(reloadOnNews(this, ['REPORT_CARD', 'GRADE'], ['card']))
  }

  loadReportCardDetail(id: string) {
    const request = () =>
      this.repository.get(id).catch(error => {
        if (error instanceof ApiException && error.isNotFound) return null
        throw error
      })
    return this.load('card', request, id)
  }

  publishReportCardDetail(id: string, confirmIncomplete: boolean) {
    return this.change(async () => {
      await this.repository.renew(id)
      void this.reload('card')
      return this.repository.publish(id, confirmIncomplete)
    }, 'card')
  }

  reissueReportCard(card: ReportCardDetail) {
    return this.change(() => this.repository.reissue(card), 'card')
  }
}
