import type {
  ReportCardBulkGenerate,
  ReportCardBulkGenerateInput,
  ReportCardGenerateInput,
} from '#/features/report-cards/operations.generated'
import {type ReportCardFilter, ReportCardRepository} from '#/features/report-cards/ReportCardRepository'
import type {CardPeriod, ReportCardInfo} from '#/features/report-cards/records'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {fetchAllPages} from '#/session/fetchAllPages'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'
import {sideBySide} from '#/state/sideBySide'

interface ReportCardsState {
  readonly cards: ListPage<ReportCardInfo>
  /** The outcome of issuing many cards, or its preview. */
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
    return this.change(async () => {
      await this.repository.renew(id)
      void this.reload('cards')
      return this.repository.publish(id, confirmIncomplete)
    }, 'cards')
  }

  bulkPublishReportCards(period: CardPeriod, section_id: string, confirm_incomplete: boolean) {
    return this.change(async () => {
      await this.#renewDrafts(period, section_id)
      void this.reload('cards')
      const confirmed = confirm_incomplete && {confirm_incomplete}
      return this.repository.bulkPublish({...period, section_id, ...confirmed})
    }, 'cards')
  }

  /** Draft cards take up the present marks. Students without a card get none. */
  async #renewDrafts(period: CardPeriod, section_id: string): Promise<void> {
    const section = {...period, section_id}
    const {created} = await this.repository.bulkGenerate({...section, dry_run: true})
    if (created === 0) {
      await this.repository.bulkGenerate(section)
      return
    }
    const filter = {period, section_id, is_published: false}
    const drafts = await fetchAllPages(({offset, limit}) => this.repository.list(filter, offset, limit))
    await sideBySide(drafts, ({id}) => this.repository.renew(id))
  }

  bulkGenerateReportCards(cards: ReportCardBulkGenerateInput) {
    this.forgetOutcome()
    return this.change(async () => this.emit({outcome: await this.repository.bulkGenerate(cards)}), 'cards')
  }

  /** Call it when another class or term is chosen. */
  forgetOutcome(): void {
    this.emit({outcome: undefined})
  }
}
