import {MessagingRepository} from '#/features/messaging/MessagingRepository'
import type {Recipient} from '#/features/messaging/records'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The staff to whom the user may write, or whom they may add to a ticket. */
export class RecipientsCubit extends LoadingHolder<{readonly recipients: readonly Recipient[]}> {
  constructor(private readonly repository = service(MessagingRepository)) {
    super({recipients: []})
  }

  searchRecipients(text: string) {
    return this.load('recipients', () => this.repository.listMessageableRecipients(text.trim()))
  }

  /** Begins a conversation with somebody, or answers with the earlier one. */
  startConversation(userId: string) {
    return this.change(() => this.repository.createConversation([userId]))
  }
}
