import {MessageComposer, type WrittenMessage} from '#/features/messaging/MessageComposer'
import {LogoutHooks} from '#/session/LogoutHooks'
import {Unsent} from '#/session/Unsent'
import {service} from '#/shell/service'

/** By the conversation's id. */
const unsentMessages = new Unsent<string, WrittenMessage>('message')

/** What is being written in each conversation. It waits there while its page is left, and for its user alone. */
export class MessageComposers {
  readonly #composers = new Map<string, MessageComposer>()

  constructor() {
    service(LogoutHooks).add(() => {
      for (const composer of this.#composers.values()) composer.close()
      this.#composers.clear()
    })
  }

  of(conversationId: string): MessageComposer {
    const present = this.#composers.get(conversationId)
    if (present) return present
    const unsent = unsentMessages.open(conversationId)
    const composer = new MessageComposer(conversationId, unsent.found)
    const keep = () => unsent.keep(() => composer.unsent)
    composer.listen(keep)
    composer.attachments.listen(keep)
    this.#composers.set(conversationId, composer)
    return composer
  }
}
