import {showAppSnackbar} from '#/components/floating/snackbar'
import {isolatedName} from '#/components/format/isolatedText'
import {MessagingRepository} from '#/features/messaging/MessagingRepository'
import type {ThreadMessage} from '#/features/messaging/records'
import {askBeforeClosing} from '#/platform/closing'
import {
  type AttachmentDraft,
  AttachmentUploadCubit,
  type ExistingAttachment,
  hindranceOf,
  isBusy,
  keptFiles,
  uploadedFileIds,
} from '#/school/files/AttachmentUploadCubit'
import {ApiException, failureCodeOf, mayHaveArrived, SessionExpiredException} from '#/session/AppException'
import {SessionCubit} from '#/session/SessionCubit'
import {schoolNow} from '#/session/schoolNow'
import {mayBeLost, sendOrFind} from '#/session/sendOrFind'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {Signal} from '#/state/Signal'
import {StateHolder} from '#/state/StateHolder'
import {whileSaving} from '#/state/unsavedChanges'

const mostFiles = 5

/** A message on its way to the server, with its own files. */
export interface OutgoingMessage {
  readonly id: string
  readonly body: string
  readonly drafts: readonly AttachmentDraft[]
  /** When it was sent off: an earlier message in the thread cannot be this one. */
  readonly since: number
}

/** The part of it that is kept in case the program ends. */
export interface WrittenMessage {
  readonly text: string
  readonly files: readonly ExistingAttachment[]
  /** Messages that came back although they may have arrived. */
  readonly doubtful: readonly {
    readonly body: string
    readonly fileIds: readonly string[]
    readonly since: number
  }[]
}

interface ComposerState {
  /** The text in the field. */
  readonly text: string
  /** The messages on their way, in the order in which they go out, one after another. */
  readonly outgoing: readonly OutgoingMessage[]
  /** How many messages have been sent off so far. */
  readonly startedCount: number
  /** A colleague's reply is unread: the first of them waits for `answer`. */
  readonly isQuestioned: boolean
}

/**
 * The user's unsent text and messages in one conversation. Each message goes out once, however often its answer is
 * lost; when it cannot, its text and files are back in the field. None of it depends on an open page.
 */
export class MessageComposer extends StateHolder<ComposerState> {
  readonly attachments: AttachmentUploadCubit
  /** Tells of each message that has been sent. */
  readonly sent = new Signal<ThreadMessage>()

  #title = ''
  #pageCount = 0
  #isSending = false
  /** The text of a message that goes out by itself once its files are uploaded. */
  #armedText: string | undefined
  /** The user's own messages that the thread has shown. */
  readonly #known = new Set<string>()
  /** Messages that came back although they may have arrived after all. */
  #doubtful: readonly OutgoingMessage[] = []
  /** The user no longer takes part: no page leads back to this text. */
  #isExcluded = false
  #onArrival: ((message: ThreadMessage) => void) | undefined

  constructor(
    readonly conversationId: string,
    written?: WrittenMessage,
    private readonly repository = service(MessagingRepository),
    attachments = new AttachmentUploadCubit(mostFiles),
  ) {
    super({text: written?.text ?? '', outgoing: [], startedCount: 0, isQuestioned: false})
    this.attachments = attachments
    if (written) this.#takeUp(written)
    this.own(() => attachments.close())
    this.own(attachments.listen((now, before) => isBusy(before) && !isBusy(now) && this.#sendIfArmed()))
    let goOn = () => {}
    this.own(() => goOn())
    this.own(
      this.listen(({outgoing}, before) => {
        if (outgoing.length > 0 === before.outgoing.length > 0) return
        goOn()
        goOn = outgoing.length > 0 ? askBeforeClosing() : () => {}
      }),
    )
  }

  /**
   * A page shows the conversation: only meanwhile files are uploaded, but for those of messages that were sent off
   * already. Returns how to say that the page has gone.
   */
  show(): () => void {
    if (this.#pageCount++ === 0) this.attachments.resume()
    return () => {
      if (--this.#pageCount === 0 && this.#armedText === undefined) this.attachments.pause()
    }
  }

  /** The conversation's name in notices, which come on any page. */
  setTitle(title: string): void {
    this.#title = title
  }

  /** Whether there is a text that does not go out before its user comes back. */
  get isWaiting(): boolean {
    return this.state.outgoing.length === 0 && this.#armedText === undefined && this.unsent !== undefined
  }

  /** The text, files and messages that the server does not have yet, if any. */
  get unsent(): WrittenMessage | undefined {
    if (this.#isExcluded) return undefined
    const {outgoing} = this.state
    const text = this.#unsentText
    const drafts = [...outgoing.flatMap(message => message.drafts), ...this.attachments.state.drafts]
    if (!text.trim() && drafts.length === 0) return undefined
    const doubtful = [...this.#doubtful, ...outgoing.slice(0, 1)]
    return {
      text,
      files: keptFiles({drafts}),
      doubtful: doubtful.map(message => ({
        body: message.body,
        fileIds: uploadedFileIds(message),
        since: message.since,
      })),
    }
  }

  get #unsentText(): string {
    const {outgoing, text} = this.state
    return inLines(...outgoing.map(({body}) => body), text)
  }

  write(text: string): void {
    this.emit({text})
  }

  /** Sends the text and files in the field; says why not, where something is missing. */
  send(): void {
    const body = this.state.text.trim()
    const {drafts} = this.attachments.state
    if (!body && drafts.length === 0) return
    const hindrance = hindranceOf({drafts})
    if (hindrance) {
      showAppSnackbar(translate(hindrance), 'warning')
      return
    }
    this.#armedText = undefined
    const startedCount = this.state.startedCount + 1
    const message = {id: `outgoing-${startedCount}`, body, drafts, since: schoolNow()}
    this.attachments.clear()
    this.emit({text: '', outgoing: [...this.state.outgoing, message], startedCount})
    void this.#sendAll()
  }

  /**
   * Sends the message with this caption as soon as its files are uploaded. The caption was made of `written`, the
   * field's text at that time. Since then an older message may have come back there, or may have turned out to be sent.
   */
  sendWhenUploaded(caption: string, written: string): void {
    const {text} = this.state
    const returned = text.endsWith(written) ? text.slice(0, text.length - written.length) : ''
    const arrived = written.endsWith(text) ? written.slice(0, written.length - text.length) : ''
    this.#armedText = without(caption, arrived.trim())
    this.emit({text: inLines(returned.trimEnd(), this.#armedText)})
    if (!isBusy(this.attachments.state)) this.#sendIfArmed()
  }

  /** Whether the message goes out although a colleague's reply is unread. */
  answer(isConfirmed: boolean): void {
    if (!this.state.isQuestioned) return
    this.emit({isQuestioned: false})
    if (isConfirmed) void this.#sendAll(true)
    else this.#giveBack()
  }

  /** The thread has been loaded: messages in it have been sent, whatever became of their answers. */
  note(messages: readonly ThreadMessage[]): void {
    this.#isExcluded = false
    for (const message of messages) {
      if (!this.#isOwnNews(message)) continue
      const arrived = this.#doubtful.find(outgoing => isSame(outgoing, message))
      const [first] = this.state.outgoing
      if (arrived) this.#takeOut(arrived)
      else if (first && this.#isSending && isSame(first, message)) this.#onArrival?.(message)
      this.#known.add(message.id)
    }
  }

  /** One of the user's own that the thread has not shown before. */
  #isOwnNews({id, sender_user_id}: ThreadMessage): boolean {
    return sender_user_id === service(SessionCubit).state.user?.id && !this.#known.has(id)
  }

  #takeUp({files, doubtful}: WrittenMessage): void {
    this.attachments.seedExisting(files)
    const {drafts} = this.attachments.state
    this.#doubtful = doubtful.map(({body, fileIds, since}, index) => ({
      id: `doubtful-${index}`,
      body,
      since,
      drafts: drafts.filter(({fileId}) => fileId && fileIds.includes(fileId)),
    }))
  }

  #sendIfArmed(): void {
    const armedText = this.#armedText
    this.#armedText = undefined
    // All files were removed meanwhile: the caption does not go out alone.
    if (armedText === undefined || this.attachments.state.drafts.length === 0) return
    const {text, startedCount} = this.state
    const place = text.indexOf(armedText)
    const [before, behind] = [text.slice(0, place), text.slice(place + armedText.length)]
    // The field may hold more than the caption by now: the rest stays there for the next message.
    const others = place < 0 ? '' : inLines(before.trimEnd(), behind.trimStart())
    if (others) this.emit({text: armedText})
    this.send()
    if (others) this.emit({text: this.state.startedCount > startedCount ? others : text})
  }

  async #sendAll(isAcknowledged = false): Promise<void> {
    if (this.#isSending || this.state.isQuestioned) return
    this.#isSending = true
    try {
      await this.#settleDoubts()
      for (let next = this.state.outgoing[0]; next && !this.isClosed; next = this.state.outgoing[0]) {
        const message = await whileSaving(this.#deliver(next, isAcknowledged))
        isAcknowledged = false
        this.#known.add(message.id)
        this.sent.emit(message)
        const sent = next
        this.emit({outgoing: this.state.outgoing.filter(({id}) => id !== sent.id)})
      }
    } catch (error) {
      this.#fail(error)
    } finally {
      this.#isSending = false
    }
  }

  /** Messages that came back may have arrived after all: the thread tells, before they go out again. */
  async #settleDoubts(): Promise<void> {
    if (this.#doubtful.length === 0) return
    const {messages} = await this.repository.listMessages(this.conversationId)
    this.note(messages)
    this.#doubtful = []
  }

  /** Ends with the answer, or as soon as the message is seen in the thread. */
  #deliver(message: OutgoingMessage, isAcknowledged: boolean): Promise<ThreadMessage> {
    const content = {body: message.body, fileIds: uploadedFileIds(message)}
    const arrival = new Promise<ThreadMessage>(resolve => {
      this.#onArrival = resolve
    })
    const answer = sendOrFind(
      () => this.repository.sendMessage(this.conversationId, content, isAcknowledged),
      async () => (await this.repository.listMessages(this.conversationId)).messages,
      other => this.#isOwnNews(other) && isSame(message, other),
    )
    return Promise.race([arrival, answer])
  }

  #fail(error: unknown): void {
    if (error instanceof SessionExpiredException) return
    // Somebody who has left the conversation cannot be asked there.
    if (failureCodeOf(error) === 'UNREAD_STAFF_REPLY' && this.#pageCount > 0) {
      this.emit({isQuestioned: true})
      return
    }
    if (mayHaveArrived(error)) this.#doubtful = [...this.#doubtful, this.state.outgoing[0]!]
    this.#isExcluded = error instanceof ApiException && error.isNotFound
    this.#giveBack()
    const told = {name: isolatedName(this.#title), reason: userFacingErrorText(error)}
    showAppSnackbar(translate(this.#isExcluded ? 'msg.excluded' : 'msg.notSent', told), 'error')
  }

  /** Puts a message back into the field, before the text that was written since. */
  #giveBack(): void {
    this.attachments.putBack(this.state.outgoing.flatMap(({drafts}) => drafts))
    this.emit({outgoing: [], text: this.#unsentText})
  }

  /** The message did arrive. The user's later changes of its text stay. */
  #takeOut(message: OutgoingMessage): void {
    this.#doubtful = this.#doubtful.filter(other => other !== message)
    for (const {key} of message.drafts) this.attachments.remove(key)
    const {text, outgoing} = this.state
    const isOnItsWay = outgoing.some(({body}) => without(body, message.body) !== body)
    const left = outgoing.map(one => ({
      ...one,
      body: without(one.body, message.body),
      drafts: one.drafts.filter(({key}) => !message.drafts.some(sent => sent.key === key)),
    }))
    this.emit({
      text: isOnItsWay ? text : without(text, message.body),
      outgoing: left.filter(({body, drafts}) => body || drafts.length > 0),
    })
  }
}

const inLines = (...texts: readonly string[]): string => texts.filter(Boolean).join('\n')

/** The text without these lines, where they stand in it. */
function without(text: string, lines: string): string {
  const framed = `\n${text}\n`
  const place = lines ? framed.indexOf(`\n${lines}\n`) : -1
  if (place < 0) return text
  return (framed.slice(0, place) + framed.slice(place + lines.length + 1)).slice(1, -1)
}

/** Whether this is the message as the server has it. */
function isSame(outgoing: OutgoingMessage, message: ThreadMessage): boolean {
  const {body, attachments} = message
  const fileIds = uploadedFileIds(outgoing)
  return (
    mayBeLost(message, outgoing.since) &&
    outgoing.body === (body ?? '').trim() &&
    fileIds.length === attachments.length &&
    attachments.every(({file_id}) => fileIds.includes(file_id))
  )
}
