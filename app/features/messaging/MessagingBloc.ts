import {MessagingRepository} from '#/features/messaging/MessagingRepository'
import type {ConversationSummary} from '#/features/messaging/records'
import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'
import type {ListPage} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The user's conversations with colleagues. */
export class MessagingBloc extends LoadingHolder<{readonly conversations: ListPage<ConversationSummary>}> {
  constructor(private readonly repository = service(MessagingRepository)) {
    super({conversations: {items: [], total: 0}})
    this.own(service(RealtimeService).messages.listen(this.reloader('conversations')))
  }

  loadConversations() {
    return this.loadPages('conversations', (...page) => this.repository.listConversations(...page))
  }
}
