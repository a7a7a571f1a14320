import {notificationBadgeCounts} from '#/features/notifications/operations.generated'
import {SchoolApi} from '#/session/SchoolApi'
import {service} from '#/shell/service'

/** What the server keeps of the signed-in person's notifications. */
export class NotificationsRepository {
  constructor(private readonly api = service(SchoolApi)) {}

  loadBadgeCounts() {
    return this.api.runGraphQLQuery(notificationBadgeCounts)
  }
}
