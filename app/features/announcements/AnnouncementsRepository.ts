import {filledFields} from '#/components/filledFields'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import * as operations from '#/features/announcements/operations.generated'
import {mayHaveArrived} from '#/session/AppException'
import {changeOrLook} from '#/session/changeOrLook'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {SessionCubit} from '#/session/SessionCubit'
import {schoolNow} from '#/session/schoolClock'
import {service} from '#/shell/service'
import {Signal} from '#/state/Signal'

/** An announcement that is alike and came no earlier than this before it was sent is the one whose answer was lost. */
const lostAnswer = 10 * 60_000

/** What an announcement says, and to whom: the same text may have gone to another class a minute ago. */
function contentOf({title, body, type, ...others}: operations.AnnouncementCreateInput | AnnouncementDetails) {
  // One id and several stand in two fields.
  const targets = Object.entries(others).flatMap(([field, ids]) =>
    /^target_\w+_ids?$/.test(field) ? ((ids ?? []) as string | readonly string[]) : [],
  )
  return JSON.stringify([title, body ?? '', type, others.target_scope, [...new Set(targets)].sort()])
}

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
  /** Says that an announcement was changed from here, also by a page that has been left since. */
  readonly changes = new Signal()
  /** What was sent last, while nobody knows whether it arrived. */
  #unanswered: {readonly content: string; readonly at: number} | undefined

  constructor(
    private readonly api = service(GraphQLApiEndpoint),
    private readonly session = service(SessionCubit),
  ) {}

  getAnnouncement(id: string): Promise<AnnouncementDetails> {
    return this.api.runGraphQLQuery(operations.announcementGet, {id})
  }

  /** Those of the signed-in person, the newest first. */
  loadSentAnnouncements(filter: SentFilter, offset: number, limit?: number) {
    return this.api.runGraphQLQuery(operations.announcementSentList, {input: pageOf(filter, offset, limit)})
  }

  /** What the school has sent, as far as this person may read it. */
  loadSchoolAnnouncements(filter: SchoolFilter, offset: number, limit?: number) {
    return this.api.runGraphQLQuery(operations.announcementSchoolList, {input: pageOf(filter, offset, limit)})
  }

  /** What somebody has yet to approve. */
  fetchPendingAnnouncements(offset = 0, limit = 100) {
    return this.api.runGraphQLQuery(operations.announcementPendingList, {input: {limit, offset}})
  }

  /** Whom an announcement would reach, and whether somebody has to approve it first. */
  audiencePreview(targets: operations.AnnouncementAudiencePreviewInput) {
    // One that is there says null where it has no targets.
    const input = filledFields(targets)
    return this.api.runGraphQLQuery(operations.announcementAudiencePreview, {input})
  }

  /** What was sent on this day of earlier years. */
  listOnThisDay(today: Date): Promise<readonly AnnouncementDetails[]> {
    const input = {month: today.getMonth() + 1, day: today.getDate()}
    return this.api.runGraphQLQuery(operations.announcementOnThisDay, {input})
  }

  /**
   * Sends an announcement, or hands it in for approval. Parents must not get it twice: when the answer is lost, the
   * ones that were sent tell whether it is among them, also when the user sends it once more later.
   * Before a restart it may have been sent `since` then.
   */
  async createAnnouncement(input: operations.AnnouncementCreateInput, since?: number): Promise<void> {
    const content = JSON.stringify(input)
    if (since !== undefined) this.#unanswered ??= {content, at: since}
    if (this.#unanswered?.content === content && (await this.#wasUnansweredSent(input))) return
    const create = async () => {
      this.#unanswered = {content, at: schoolNow()}
      try {
        await this.api.runGraphQLMutation(operations.announcementCreate, {input})
        this.#unanswered = undefined
      } catch (error) {
        if (!mayHaveArrived(error)) this.#unanswered = undefined
        throw error
      }
    }
    await this.#told(changeOrLook(create, () => this.#wasUnansweredSent(input), [0, 2, 3]))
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

  async #wasUnansweredSent(announcement: operations.AnnouncementCreateInput): Promise<boolean> {
    const sending = this.#unanswered
    if (!sending || !(await this.wasSent(announcement, sending.at))) return false
    this.#unanswered = undefined
    return true
  }

  /** Whether this user has sent it since then. */
  async wasSent(announcement: operations.AnnouncementCreateInput, since: number): Promise<boolean> {
    const input = {limit: 5, offset: 0}
    const {items} = await this.api.runGraphQLQuery(operations.announcementSentList, {input})
    return items.some(
      post => contentOf(post) === contentOf(announcement) && Date.parse(post.created_at) > since - lostAnswer,
    )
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

  /** Whoever wrote it has seen the comments by now. */
  markSeen(id: string) {
    return this.api.runGraphQLMutation(operations.announcementSeen, {id})
  }

  toggleFollow(announcement_id: string, follow: boolean) {
    return this.api.runGraphQLMutation(operations.announcementCommentFollowToggle, {announcement_id, follow})
  }

  approveAnnouncement(id: string) {
    const approve = () => this.api.runGraphQLMutation(operations.announcementApprove, {id})
    return this.#decide(id, approve, post => post.approval_status === 'APPROVED')
  }

  rejectAnnouncement(id: string, reason: string) {
    const reject = () => this.api.runGraphQLMutation(operations.announcementReject, {id, reason})
    return this.#decide(id, reject, post => post.rejection_reason === reason)
  }

  /** A decision whose answer is lost would be refused the second time, as if somebody else had made it. */
  #decide(id: string, save: () => Promise<unknown>, isDecided: (post: AnnouncementDetails) => boolean) {
    const isSaved = async () => {
      const post = await this.getAnnouncement(id)
      return isDecided(post) && post.approved_by_user_id === this.session.state.user?.id
    }
    return this.#told(changeOrLook(save, isSaved))
  }

  /** How it was before each change, from the first version on. */
  loadAnnouncementRevisions(announcement_id: string) {
    const filter = {announcement_id}
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.announcementRevisionList, {input: {filter, ...page}}),
    )
  }

  /** What was changed after it had been sent, the latest first. */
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
