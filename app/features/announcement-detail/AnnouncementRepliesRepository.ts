import type {AnnouncementReplyFields} from '#/features/announcements/fragments.generated'
import * as operations from '#/features/announcements/operations.generated'
import type {SafetyReportChoice} from '#/features/safety/openContentReportSheet'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** A comment of a parent or a member of the staff. */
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

  /** The latest comments of this user. */
  async listOwnReplies(announcementId: string): Promise<readonly AnnouncementReply[]> {
    const first = await this.listReplies(announcementId, 0)
    const isAll = first.items.length >= first.total
    const {items} = isAll ? first : await this.listReplies(announcementId, first.total - pageSize)
    return items.filter(reply => reply.is_own)
  }

  createReply(input: operations.AnnouncementReplyCreateInput): Promise<AnnouncementReply> {
    return this.api.runGraphQLMutation(operations.announcementReplyCreate, {input})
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
