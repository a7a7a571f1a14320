import {filledFields} from '#/components/filledFields'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import * as operations from '#/features/announcements/operations.generated'
import {mayHaveArrived} from '#/session/AppException'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'
import {Signal} from '#/state/Signal'

export type SchoolFilter = operations.AnnouncementSchoolListInputFilter
export type SentFilter = operations.AnnouncementSentListInputFilter

const pageSize = 20

const pageOf = <Filter extends object>(filter: Filter, offset: number, limit = pageSize) => ({
  ...(Object.keys(filter).length > 0 && {filter}),
  limit,
  offset,
})

/** The school's announcements on the server. */
export class AnnouncementsRepository {
  /** Tells of each change of an announcement from this device, also by a page that has been left since. */
  readonly changes = new Signal()

  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  getAnnouncement(id: string): Promise<AnnouncementDetails> {
    return this.api.runGraphQLQuery(operations.announcementGet, {id})
  }

  /** The signed-in person's own, the newest first. */
  loadSentAnnouncements(filter: SentFilter, offset: number, limit?: number) {
    return this.api.runGraphQLQuery(operations.announcementSentList, {input: pageOf(filter, offset, limit)})
  }

  /** The school's announcements, as far as this person may read them. */
  loadSchoolAnnouncements(filter: SchoolFilter, offset: number, limit?: number) {
    return this.api.runGraphQLQuery(operations.announcementSchoolList, {input: pageOf(filter, offset, limit)})
  }

  /** The announcements that wait for approval. */
  fetchPendingAnnouncements(offset = 0, limit = 100) {
    return this.api.runGraphQLQuery(operations.announcementPendingList, {input: {limit, offset}})
  }

  /** The people whom an announcement would reach, and whether it needs approval first. */
  audiencePreview(targets: operations.AnnouncementAudiencePreviewInput) {
    // An announcement that exists has null for the targets that it lacks, which are left out.
    const input = filledFields(targets)
    return this.api.runGraphQLQuery(operations.announcementAudiencePreview, {input})
  }

  /** The announcements of this day in earlier years. */
  listOnThisDay(today: Date): Promise<readonly AnnouncementDetails[]> {
    const input = {month: today.getMonth() + 1, day: today.getDate()}
    return this.api.runGraphQLQuery(operations.announcementOnThisDay, {input})
  }

  /** Sends an announcement, or hands it in for approval. */
  createAnnouncement(input: operations.AnnouncementCreateInput): Promise<AnnouncementDetails> {
    return this.#told(this.api.runGraphQLMutation(operations.announcementCreate, {input}))
  }

  async #told<Result>(change: Promise<Result>): Promise<Result> {
    try {
      const result = await change
      this.changes.emit()
      return result
    } catch (error) {
      if (mayHaveArrived(error)) this.changes.emit()
      throw error
    }
  }

  updateAnnouncement(changes: operations.AnnouncementUpdateVariables): Promise<AnnouncementDetails> {
    return this.#told(this.api.runGraphQLMutation(operations.announcementUpdate, changes))
  }

  hideAnnouncement(id: string) {
    return this.#told(this.api.runGraphQLMutation(operations.announcementHide, {id}))
  }

  unhideAnnouncement(id: string) {
    return this.#told(this.api.runGraphQLMutation(operations.announcementUnhide, {id}))
  }

  deleteAnnouncement(id: string) {
    return this.#told(this.api.runGraphQLMutation(operations.announcementDelete, {id}))
  }

  /** The announcement's writer has seen its comments. */
  markSeen(id: string) {
    return this.api.runGraphQLMutation(operations.announcementSeen, {id})
  }

  toggleFollow(announcement_id: string, follow: boolean) {
    return this.api.runGraphQLMutation(operations.announcementCommentFollowToggle, {announcement_id, follow})
  }

  approveAnnouncement(id: string) {
    return this.#told(this.api.runGraphQLMutation(operations.announcementApprove, {id}))
  }

  rejectAnnouncement(id: string, reason: string) {
    return this.#told(this.api.runGraphQLMutation(operations.announcementReject, {id, reason}))
  }

  /** The announcement before each change, from the first version on. */
  loadAnnouncementRevisions(announcement_id: string) {
    const filter = {announcement_id}
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.announcementRevisionList, {input: {filter, ...page}}),
    )
  }

  /** The changes after it had been sent, the latest first. */
  loadAnnouncementAuditLog(announcement_id: string) {
    const filter = {announcement_id}
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.announcementAuditList, {input: {filter, ...page}}),
    )
  }

  loadSeenReport(id: string) {
    return this.api.runGraphQLQuery(operations.announcementSeenReport, {id})
  }

  loadResponseReport(id: string) {
    return this.api.runGraphQLQuery(operations.announcementResponseReport, {id})
  }
}
