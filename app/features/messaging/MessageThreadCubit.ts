import {MessageComposers} from '#/features/messaging/MessageComposers'
import {MessagingRepository} from '#/features/messaging/MessagingRepository'
import {ReadMessages} from '#/features/messaging/ReadMessages'
import {
  type ConversationSummary,
  type MessagePage,
  mergeFirstPage,
  repeatsOf,
  type ThreadMessage,
} from '#/features/messaging/records'
import {BadgeCountsCubit} from '#/school/notifications/BadgeCountsCubit'
import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'
import {oneAtATime} from '#/state/oneAtATime'

interface MessageThreadState {
  readonly conversation: ConversationSummary | undefined
  readonly thread: MessagePage
}

/** One conversation or ticket: its people, its messages, and the user's unsent text. It stays current by itself. */
export class MessageThreadCubit extends LoadingHolder<MessageThreadState> {
  readonly composer
  /** The thread from before a block: the server may show other messages since then, older ones too. */
  #outdated: MessagePage | undefined

  constructor(
    readonly conversationId: string,
    conversation?: ConversationSummary,
    protected readonly repository = service(MessagingRepository),
  ) {
    super({conversation, thread: {messages: [], nextCursor: null, hasMore: false}})
    this.composer = service(MessageComposers).of(conversationId)
    this.own(this.composer.sent.listen(message => this.#add(message)))
    this.own(service(RealtimeService).messages.listen(this.whenSeen(oneAtATime(() => this.refresh()))))
  }

  loadThread() {
    const {conversationId: id, repository} = this
    void this.load('conversation', () => this.getConversation(id))
    return this.load('thread', async () => {
      const page = await repository.listMessages(id)
      this.composer.note(page.messages)
      const {thread} = this.state
      return thread === this.#outdated ? page : mergeFirstPage(page, thread)
    })
  }

  refresh() {
    return Promise.all([this.reload('conversation'), this.reload('thread')])
  }

  loadOlder() {
    return this.loadFurther('thread', async () => {
      const older = await this.repository.listMessages(this.conversationId, this.state.thread.nextCursor)
      return {...older, messages: [...older.messages, ...this.state.thread.messages]}
    })
  }

  async markRead(): Promise<void> {
    const last = this.state.thread.messages.at(-1)
    try {
      await this.repository.markConversationRead(this.conversationId)
      if (last) service(ReadMessages).set(this.conversationId, last.created_at)
      void service(BadgeCountsCubit).refresh()
    } catch (error) {
      // The thread is marked as read with its next message, or when it is opened again.
      this.fail(error)
    }
  }

  deleteMessage(message: ThreadMessage) {
    return this.change(async () => {
      for (const {id} of repeatsOf(message, this.state.thread.messages)) {
        const deleted = await this.repository.deleteMessage(id)
        const {thread} = this.state
        const messages = thread.messages.map(other => (other.id === id ? deleted : other))
        this.emit({thread: {...thread, messages}})
      }
    }, 'thread')
  }

  setMuted(isMuted: boolean) {
    return this.change(() => this.repository.setConversationMuted(this.conversationId, isMuted))
  }

  setBlocked(isBlocked: boolean) {
    return this.change(
      async () => {
        await this.repository.setConversationBlocked(this.conversationId, isBlocked)
        const {conversation, thread} = this.state
        this.#outdated = thread
        if (conversation) this.emit({conversation: {...conversation, viewer_has_blocked: isBlocked}})
      },
      'conversation',
      'thread',
    )
  }

  protected getConversation(id: string): Promise<ConversationSummary> {
    return this.repository.getConversation(id)
  }

  #add(message: ThreadMessage): void {
    const {thread, loads} = this.state
    if (!thread.messages.some(({id}) => id === message.id)) {
      this.emit({thread: {...thread, messages: [...thread.messages, message]}})
    }
    // An answer on its way may lack this message.
    if (loads.thread?.status === 'loading') void this.reload('thread')
  }
}
