import {MessageComposer} from '#/features/messaging/MessageComposer'
import {lifecycle} from '#/platform/lifecycle'
import {preferences} from '#/platform/preferences'
import {LogoutHooks} from '#/session/LogoutHooks'
import {service} from '#/shell/service'

const draftsKey = 'message_drafts'

/** What is being written in each conversation. It outlasts the page, and on phones the program, but no session. */
export class MessageComposers {
  readonly #composers = new Map<string, MessageComposer>()
  #kept = this.#readDrafts()

  constructor() {
    // A phone may end a program that is not on its screen.
    lifecycle.listen(isInForeground => {
      if (isInForeground) preferences.remove(draftsKey)
      else this.#keepDrafts()
    })
    service(LogoutHooks).add(() => {
      for (const composer of this.#composers.values()) composer.close()
      this.#composers.clear()
      this.#kept = {}
    })
  }

  of(conversationId: string): MessageComposer {
    const present = this.#composers.get(conversationId)
    if (present) return present
    const composer = new MessageComposer(conversationId, this.#kept[conversationId])
    this.#composers.set(conversationId, composer)
    return composer
  }

  #keepDrafts(): void {
    const written = [...this.#composers].map(([id, {state}]) => [id, state.text])
    const drafts = {...this.#kept, ...Object.fromEntries(written)}
    const texts = Object.entries(drafts).filter(([, text]) => text)
    if (texts.length > 0) void preferences.set(draftsKey, JSON.stringify(Object.fromEntries(texts)))
  }

  #readDrafts(): {readonly [conversationId: string]: string} {
    try {
      return JSON.parse(preferences.get(draftsKey) ?? '{}')
    } catch {
      return {}
    }
  }
}
