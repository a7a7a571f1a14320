import type {AnnouncementReplyFields} from '#/features/announcements/fragments.generated'
import * as operations from '#/features/announcements/operations.generated'
import type {SafetyReportChoice} from '#/features/safety/openContentReportSheet'
import {isAfter, makeOrFind} from '#/session/changeOrLook'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** What a parent or somebody of the staff wrote under an announcement. */
export type AnnouncementReply = AnnouncementReplyFields

const pageSize = 50

/** The comments on announcements. */
export class AnnouncementRepliesRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  /** The oldest first. */
  listReplies(announcement_id: string, offset: number) {
    const input = {filter: {announcement_id}, limit: pageSize, offset}
    return this.api.runGraphQLQuery(operations.announcementReplyList, {input})
  }

  /** Whether this user has written it since then. */
  async hasReply(announcementId: string, body: string, since: number): Promise<boolean> {
    const first = await this.listReplies(announcementId, 0)
    const isAll = first.items.length >= first.total
    const {items} = isAll ? first : await this.listReplies(announcementId, first.total - pageSize)
    return items.some(reply => reply.is_own && reply.body === body && isAfter(reply.created_at, since))
  }

  /**
   * When the answer is lost, one that has come after the `known` ones tells that it was sent: "Thank you!" may have
   * been written before.
   */
  createReply(input: operations.AnnouncementReplyCreateInput, known: number): Promise<AnnouncementReply> {
    const find = async () => {
      const {items} = await this.listReplies(input.announcement_id, known)
      return items.find(reply => reply.is_own && reply.body === input.body)
    }
    return makeOrFind(() => this.api.runGraphQLMutation(operations.announcementReplyCreate, {input}), find)
  }

  approveReply(id: string) {
    return this.api.runGraphQLMutation(operations.announcementReplyApprove, {id})
  }

  hideReply(id: string) {
    return this.api.runGraphQLMutation(operations.announcementReplyHide, {id})
  }

  unhideReply(id: string) {
    return this.api.runGraphQLMutation(operations.announcementReplyUnhide, {id})
  }

  reportReply(reply_id: string, {reason, details}: SafetyReportChoice) {
    const input = {reply_id, reason, ...(details && {details})}
    return this.api.runGraphQLMutation(operations.announcementReplyReport, {input})
  }

  dismissReports(id: string) {
    return this.api.runGraphQLMutation(operations.announcementReplyReportDismiss, {id})
  }
}
