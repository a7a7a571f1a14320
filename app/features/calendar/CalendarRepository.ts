import * as operations from '#/features/calendar/operations.generated'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {newestFirst} from '#/session/newestFirst'
import {service} from '#/shell/service'

/** The school's holidays and dated posts on the server. */
export class CalendarRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  /** The holidays of all years, the newest first. */
  loadHolidays() {
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.holidayList, {input: {order: newestFirst, ...page}}),
    )
  }

  createHoliday(input: operations.HolidayCreateInput) {
    return this.api.runGraphQLMutation(operations.holidayCreate, {input})
  }

  updateHoliday(input: operations.HolidayUpdateInput) {
    return this.api.runGraphQLMutation(operations.holidayUpdate, {input})
  }

  deleteHoliday(id: string) {
    return this.api.runGraphQLMutation(operations.holidayDelete, {id})
  }

  /** The announcements whose day lies between two days. */
  loadCalendarPosts(input: operations.AnnouncementCalendarInput) {
    return this.api.runGraphQLQuery(operations.announcementCalendar, {input})
  }
}
