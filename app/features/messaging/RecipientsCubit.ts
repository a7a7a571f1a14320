import {MessagingRepository} from '#/features/messaging/MessagingRepository'
import type {Recipient} from '#/features/messaging/records'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The staff to whom one may write, and who can be brought into a ticket. */
export class RecipientsCubit extends LoadingHolder<{readonly recipients: readonly Recipient[]}> {
  constructor(private readonly repository = service(MessagingRepository)) {
    super({recipients: []})
  }

  searchRecipients(text: string) {
    return this.load('recipients', () => this.repository.listMessageableRecipients(text.trim()))
  }

  /** A new conversation with somebody, or the one that there is. */
  startConversation(userId: string) {
    return this.change(() => this.repository.createConversation([userId]))
  }
}
