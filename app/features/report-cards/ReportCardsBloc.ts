import type {
  ReportCardBulkGenerate,
  ReportCardBulkGenerateInput,
  ReportCardBulkPublishInput,
  ReportCardGenerateInput,
} from '#/features/report-cards/operations.generated'
import {type ReportCardFilter, ReportCardRepository} from '#/features/report-cards/ReportCardRepository'
import type {ReportCardInfo} from '#/features/report-cards/records'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {AppException, mayHaveArrived} from '#/session/AppException'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface ReportCardsState {
  readonly cards: ListPage<ReportCardInfo>
  /** What issuing many cards has done, or would do. */
  readonly outcome: ReportCardBulkGenerate | undefined
}

/** The report cards of a period, and the ways to issue and publish them. */
export class ReportCardsBloc extends LoadingHolder<ReportCardsState> {
  constructor(private readonly repository = service(ReportCardRepository)) {
    super({cards: noPages, outcome: undefined})
    this.own(reloadOnNews(this, ['REPORT_CARD', 'GRADE'], ['cards']))
  }

  loadReportCards(filter: ReportCardFilter) {
    return this.loadPages('cards', (...page) => this.repository.list(filter, ...page), JSON.stringify(filter))
  }

  generateReportCard(card: ReportCardGenerateInput) {
    return this.change(() => this.repository.generate(card), 'cards')
  }

  publishReportCard(id: string, confirmIncomplete: boolean) {
    return this.change(() => this.repository.publish(id, confirmIncomplete), 'cards')
  }

  bulkPublishReportCards(cards: ReportCardBulkPublishInput) {
    const {confirm_incomplete: _, ...place} = cards
    return this.change(async () => {
      // Drafts take up the marks that have come since. Nobody gets a card that the office has not issued.
      const {created} = await this.repository.bulkGenerate({...place, dry_run: true})
      if (created === 0) await this.repository.bulkGenerate(place)
      return this.repository.bulkPublish(cards)
    }, 'cards')
  }

  bulkGenerateReportCards(cards: ReportCardBulkGenerateInput) {
    this.forgetOutcome()
    return this.change(async () => {
      const outcome = await this.repository.bulkGenerate(cards).catch(error => {
        // A preview saves nothing: when its answer is lost, there is nothing to look for.
        if (!cards.dry_run || !mayHaveArrived(error)) throw error
        throw new AppException(error.message, {isNetwork: error.isNetwork})
      })
      this.emit({outcome})
    }, 'cards')
  }

  /** Another class or term is chosen now: the outcome is not theirs. */
  forgetOutcome(): void {
    this.emit({outcome: undefined})
  }
}
