import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import * as operations from '#/features/announcements/operations.generated'
import {mayHaveArrived} from '#/session/AppException'
import {changeOrLook} from '#/session/changeOrLook'
import {SchoolApi} from '#/session/SchoolApi'
import {service} from '#/shell/service'

/** An announcement that is alike and this new is the one whose answer was lost. */
const lostAnswer = 10 * 60_000

/** The school's announcements on the server. */
export class AnnouncementRepository {
  constructor(private readonly api = service(SchoolApi)) {}

  /** The first hundred that somebody has yet to approve. */
  async fetchPendingAnnouncements() {
    const input = {limit: 100, offset: 0}
    return (await this.api.runGraphQLQuery(operations.announcementPendingList, {input})).items
  }

  /** Whom an announcement would reach, and whether somebody has to approve it first. */
  audiencePreview(input: operations.AnnouncementAudiencePreviewInput) {
    return this.api.runGraphQLQuery(operations.announcementAudiencePreview, {input})
  }

  /** What was sent on this day of earlier years. */
  listOnThisDay(today: Date): Promise<readonly AnnouncementDetails[]> {
    const input = {month: today.getMonth() + 1, day: today.getDate()}
    return this.api.runGraphQLQuery(operations.announcementOnThisDay, {input})
  }

  /**
   * Sends an announcement, or hands it in for approval. When the answer is lost the sent ones tell whether it went:
   * parents would get it twice.
   */
  async createAnnouncement(input: operations.AnnouncementCreateInput): Promise<void> {
    const begun = Date.now()
    let isUncertain = false
    const create = async () => {
      try {
        await this.api.runGraphQLMutation(operations.announcementCreate, {input})
      } catch (error) {
        isUncertain = mayHaveArrived(error)
        throw error
      }
    }
    const isMade = async () => {
      if (!isUncertain) return false
      const newest = {limit: 5, offset: 0}
      const {items} = await this.api.runGraphQLQuery(operations.announcementSentList, {input: newest})
      return items.some(
        ({title, body, created_at}) =>
          title === input.title &&
          (body ?? undefined) === input.body &&
          Math.abs(Date.parse(created_at) - begun) < lostAnswer,
      )
    }
    await changeOrLook(create, isMade)
  }

  updateAnnouncement(changes: operations.AnnouncementUpdateVariables): Promise<AnnouncementDetails> {
    return this.api.runGraphQLMutation(operations.announcementUpdate, changes)
  }
}
