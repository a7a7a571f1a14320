import {hasLostMarks} from '#/features/report-cards/hasReportCardDrift'
import * as operations from '#/features/report-cards/operations.generated'
import type {CardPeriod, ReportCardDetail} from '#/features/report-cards/records'
import {AppException, mayHaveArrived} from '#/session/AppException'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {newestFirst} from '#/session/newestFirst'
import {service} from '#/shell/service'

export interface ReportCardFilter {
  readonly period: CardPeriod
  readonly section_id?: string | undefined
  readonly student_user_id?: string | undefined
  readonly is_published?: boolean | undefined
}

/** The students' report cards on the server, which works out all their figures. */
export class ReportCardRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  /** Large pages, since the search on the device loads all of them. */
  list({period: {kind, ...period}, ...filter}: ReportCardFilter, offset: number, limit = 100) {
    const input = {filter: {...filter, ...period, kinds: [kind]}, limit, offset, order: newestFirst}
    return this.api.runGraphQLQuery(operations.reportCardList, {input})
  }

  get(id: string) {
    return this.api.runGraphQLQuery(operations.reportCardGet, {id})
  }

  /** Makes a card, or takes the present marks up into the one there is. */
  generate(input: operations.ReportCardGenerateInput) {
    return this.api.runGraphQLMutation(operations.reportCardGenerate, {input})
  }

  /** Makes the card again from the present marks; its remarks stay. */
  reissue({kind, student_user_id, term_id, academic_year_id}: ReportCardDetail) {
    const period = kind === 'YEAR' ? {academic_year_id} : {term_id}
    return this.generate({kind, student_user_id, ...period})
  }

  /** Before it is published, a card takes up the present marks. One whose marks were deleted keeps its results. */
  async renew(id: string) {
    const card = await this.get(id)
    if (!hasLostMarks(card)) await this.reissue(card)
  }

  /** Issues the cards of a section or grade; a dry run only counts them. */
  bulkGenerate(input: operations.ReportCardBulkGenerateInput) {
    return this.api.runGraphQLMutation(operations.reportCardBulkGenerate, {input}).catch(error => {
      // A dry run saves nothing, so a lost answer leaves no doubt.
      if (!input.dry_run || !mayHaveArrived(error)) throw error
      throw new AppException(error.message, {isNetwork: error.isNetwork})
    })
  }

  /** The server refuses it when marks are missing, unless `confirmIncomplete` is set. */
  publish(id: string, confirmIncomplete: boolean) {
    const variables = {id, ...(confirmIncomplete && {confirmIncomplete})}
    return this.api.runGraphQLMutation(operations.reportCardPublish, variables)
  }

  bulkPublish(input: operations.ReportCardBulkPublishInput) {
    return this.api.runGraphQLMutation(operations.reportCardBulkPublish, {input})
  }
}
