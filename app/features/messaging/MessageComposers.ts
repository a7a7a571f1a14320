import {MessageComposer, type WrittenMessage} from '#/features/messaging/MessageComposer'
import {LogoutHooks} from '#/session/LogoutHooks'
import {Unsent} from '#/session/Unsent'
import {service} from '#/shell/service'
import {StateHolder} from '#/state/StateHolder'

/** By the conversation's id. */
const unsentMessages = new Unsent<string, WrittenMessage>('message')

interface Written {
  /** The conversations with text that is neither sent nor on its way. */
  readonly unsentIn: ReadonlySet<string>
}

/** The unsent text of each conversation. It waits there while its page is left, and for its user alone. */
export class MessageComposers extends StateHolder<Written> {
  readonly #composers = new Map<string, MessageComposer>()

  constructor() {
    super({unsentIn: new Set()})
    service(LogoutHooks).add(() => {
      for (const composer of this.#composers.values()) composer.close()
      this.#composers.clear()
      this.emit({unsentIn: new Set()})
    })
  }

  of(conversationId: string): MessageComposer {
    const present = this.#composers.get(conversationId)
    if (present) return present
    const unsent = unsentMessages.open(conversationId)
    const composer = new MessageComposer(conversationId, unsent.found)
    const keep = () => {
      unsent.keep(() => composer.unsent)
      if (this.state.unsentIn.has(conversationId) !== composer.isWaiting) this.findUnsent()
    }
    composer.listen(keep)
    composer.attachments.listen(keep)
    this.#composers.set(conversationId, composer)
    return composer
  }

  /** For lists of conversations: finds texts on the device that were written before the program started. */
  findUnsent(): void {
    const kept = unsentMessages.list().map(({place}) => place)
    const isWaiting = (id: string) => this.#composers.get(id)?.isWaiting ?? true
    this.emit({unsentIn: new Set([...kept, ...this.#composers.keys()].filter(isWaiting))})
  }
}
