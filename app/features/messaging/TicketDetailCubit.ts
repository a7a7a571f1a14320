import type {TicketStatus} from '#/api/types.generated'
import {MessageThreadCubit} from '#/features/messaging/MessageThreadCubit'
import type {ConversationSummary} from '#/features/messaging/records'

/** A ticket's thread, with the changes of the ticket itself by those in charge. */
export class TicketDetailCubit extends MessageThreadCubit {
  setStatus(status: TicketStatus) {
    return this.#runTicketAction(() => this.repository.setTicketStatus(this.conversationId, status))
  }

  addMember(userId: string) {
    return this.#runTicketAction(() => this.repository.addTicketMember(this.conversationId, userId))
  }

  removeMember(userId: string) {
    return this.#runTicketAction(() => this.repository.removeTicketMember(this.conversationId, userId))
  }

  protected override getConversation(id: string) {
    return this.repository.getTicket(id)
  }

  /** The server writes a line about the change into the thread. */
  #runTicketAction(action: () => Promise<ConversationSummary>) {
    return this.change(async () => this.emit({conversation: await action()}), 'conversation', 'thread')
  }
}
