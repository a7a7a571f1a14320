import {notificationBadgeCounts, schoolNotificationList} from '#/features/notifications/operations.generated'
import {SchoolApi} from '#/session/SchoolApi'
import {service} from '#/shell/service'

/** What the server keeps of the signed-in person's notifications. */
export class NotificationsRepository {
  constructor(private readonly api = service(SchoolApi)) {}

  loadBadgeCounts() {
    return this.api.runGraphQLQuery(notificationBadgeCounts)
  }

  /** What the latest notifications are about: the newest, and those that came in one burst with it. */
  async loadNewestCategories(): Promise<readonly string[]> {
    const order = {field: 'created_at', direction: 'DESC'} as const
    const {items} = await this.api.runGraphQLQuery(schoolNotificationList, {input: {limit: 10, order}})
    const timeOf = ({created_at}: {created_at: string}) => Date.parse(created_at)
    const burst = items.filter(item => timeOf(items[0]!) - timeOf(item) < burstLength)
    return [...new Set(burst.flatMap(({notification}) => notification.category ?? []))]
  }
}

/** In milliseconds: longer than it takes from one question to the next. */
const burstLength = 5000
