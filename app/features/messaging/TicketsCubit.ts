import {MessagingRepository, type TicketFilter} from '#/features/messaging/MessagingRepository'
import type {ConversationSummary} from '#/features/messaging/records'
import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'
import type {ListPage} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The tickets that the user may see, filtered by status and by words in them. */
export class TicketsCubit extends LoadingHolder<{readonly tickets: ListPage<ConversationSummary>}> {
  constructor(private readonly repository = service(MessagingRepository)) {
    super({tickets: {items: [], total: 0}})
    this.own(service(RealtimeService).messages.listen(this.reloader('tickets')))
  }

  loadTickets({statuses, search = ''}: TicketFilter) {
    const filter = {statuses, search: search.trim()}
    return this.loadPages(
      'tickets',
      (...page) => this.repository.listTickets(filter, ...page),
      JSON.stringify(filter),
    )
  }
}
