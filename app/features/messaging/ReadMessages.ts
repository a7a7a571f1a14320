import {LogoutHooks} from '#/session/LogoutHooks'
import {service} from '#/shell/service'
import {StateHolder} from '#/state/StateHolder'

interface Marks {
  /** By conversation: when the last message was written that has been read here. */
  readonly marks: ReadonlyMap<string, string>
}

/** The messages that were read on this device: lists show them as read before the server does. */
export class ReadMessages extends StateHolder<Marks> {
  /** The threads whose newest message is in sight. */
  readonly #watched = new Set<{readonly conversationId: string}>()

  constructor() {
    super({marks: new Map()})
    service(LogoutHooks).add(() => this.emit({marks: new Map()}))
  }

  set(conversationId: string, writtenAt: string): void {
    this.emit({marks: new Map(this.state.marks).set(conversationId, writtenAt)})
  }

  /** Call it when a thread's newest message is in sight. Returns how to say that it no longer is. */
  watch(thread: {readonly conversationId: string}): () => void {
    this.#watched.add(thread)
    return () => this.#watched.delete(thread)
  }

  isWatched(id: unknown): boolean {
    return [...this.#watched].some(({conversationId}) => conversationId === id)
  }
}
