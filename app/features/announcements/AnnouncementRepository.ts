import {announcementPendingList} from '#/features/announcements/operations.generated'
import {SchoolApi} from '#/session/SchoolApi'
import {service} from '#/shell/service'

/** The school's announcements on the server. */
export class AnnouncementRepository {
  constructor(private readonly api = service(SchoolApi)) {}

  /** The first hundred that somebody has yet to approve. */
  async fetchPendingAnnouncements() {
    const input = {limit: 100, offset: 0}
    return (await this.api.runGraphQLQuery(announcementPendingList, {input})).items
  }
}
