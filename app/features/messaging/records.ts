import {parseIsoDate} from '#/components/format/dates'
import {isolatedName} from '#/components/format/isolatedText'
import {userRoleLabel} from '#/components/format/userRoleLabel'
import type {
  ConversationFields,
  ConversationFieldsMembers,
  ConversationFieldsParticipants,
  MessageableUserFields,
  MessageFields,
} from '#/features/messaging/fragments.generated'
import {classNameOf} from '#/school/students/records'
import {fullNameOf} from '#/session/fullNameOf'
import type {Texts} from '#/shell/texts/Texts'

/** A conversation of the staff, or a ticket: a thread about one student, in which the staff answer the parents. */
export type ConversationSummary = ConversationFields
export type TicketMember = ConversationFieldsMembers
export type ThreadMessage = MessageFields
export type Recipient = MessageableUserFields

/** A part of a thread; the oldest message comes first. */
export interface MessagePage {
  readonly messages: readonly ThreadMessage[]
  /** Leads to older messages. */
  readonly nextCursor: string | null
  readonly hasMore: boolean
}

/** With what a ticket is opened about a student who is known already. */
export interface NewTicketPreset {
  readonly studentUserId: string
  readonly studentName: string
}

/** The student whom a ticket is about; several may have one name. */
export const studentOfTicket = ({student}: ConversationSummary): string =>
  [
    student && fullNameOf(student),
    student?.student_profile?.student_number,
    student?.student_profile && classNameOf(student.student_profile),
  ]
    .flatMap(part => (part ? isolatedName(part) : []))
    .join(' · ')

const participantDisplayName = (person: ConversationFieldsParticipants): string =>
  fullNameOf(person) || person.id

export const othersIn = ({participants}: ConversationSummary, userId: string | undefined) =>
  participants.filter(({id}) => id !== userId)

/** A conversation is called by whom one writes to. */
export function conversationTitle(
  conversation: ConversationSummary,
  userId: string | undefined,
  texts: Texts,
): string {
  const [other] = othersIn(conversation, userId)
  return other ? participantDisplayName(other) : texts.t('Messages')
}

const staffRoles: readonly string[] = ['GENERAL_SUPERVISOR', 'SUPERVISOR', 'TEACHER']

export function memberDisplayLabel({user}: TicketMember, texts: Texts): string {
  const name = user && fullNameOf(user)
  if (name) return name
  return user && staffRoles.includes(user.role)
    ? userRoleLabel(user.role, texts)
    : texts.t('msg.staff.generic')
}

/** Of a message or of when somebody last read; nothing is before everything. */
export const instantOf = (text: string | null | undefined): number =>
  (text && parseIsoDate(text)?.getTime()) || Number.NEGATIVE_INFINITY

/**
 * Whether something waits that others have written since the user last read. `mark` is up to when they read it on this
 * device, which the server may not have noted yet.
 */
export function isUnread(
  {kind, status, last_message, viewer_last_read_at}: ConversationSummary,
  userId: string | undefined,
  mark?: string,
): boolean {
  if (!last_message) return false
  const {sender_user_id: writer, sender_is_staff, created_at} = last_message
  // In a ticket the staff answer together, and what the school writes by itself answers nothing.
  const isSettled =
    kind === 'TICKET'
      ? status === 'SOLVED' || status === 'CLOSED' || (sender_is_staff && writer !== null)
      : writer === userId || writer === null
  return !isSettled && Math.max(instantOf(viewer_last_read_at), instantOf(mark)) < instantOf(created_at)
}

/** So long somebody can take back what they wrote. */
const deletionTime = 5 * 60_000

export const canDeleteOwnMessage = (
  {sender_user_id, is_deleted, created_at}: ThreadMessage,
  userId: string | undefined,
  now: number,
): boolean => sender_user_id === userId && !is_deleted && now - instantOf(created_at) < deletionTime

export const ticketStatusLabels = {
  OPEN: 'msg.status.open',
  IN_PROGRESS: 'msg.status.inProgress',
  SOLVED: 'msg.status.solved',
  CLOSED: 'msg.status.closed',
} as const

/** What a line says that the server has written into a ticket; undefined for what people write. */
export function systemLineText({system_event, system_target}: ThreadMessage, {t}: Texts): string | undefined {
  const name = system_target ? fullNameOf(system_target) : ''
  if (system_event === 'MEMBER_ADDED') return t('msg.system.memberAdded', {name})
  if (system_event === 'MEMBER_REMOVED') return t('msg.system.memberRemoved', {name})
  const status = system_event?.replace('STATUS_', '') as keyof typeof ticketStatusLabels | undefined
  const label = status && ticketStatusLabels[status]
  return label && t('msg.system.statusChanged', {status: t(label)})
}

/**
 * The newest messages, as they have just been fetched, together with the older ones that were there. Where messages
 * in between are missing, only the new ones are left, and lead on from there.
 */
export function mergeFirstPage(page: MessagePage, held: MessagePage): MessagePage {
  const [oldest] = page.messages
  const place = oldest ? held.messages.findIndex(({id}) => id === oldest.id) : -1
  if (place < 0) return page
  return {...held, messages: [...held.messages.slice(0, place), ...page.messages]}
}

/** Of one that arrived twice, the second came so soon after. */
const repeatTime = 5000

/** Of each message: a long thread is looked through whenever older ones come in. */
const contents = new WeakMap<ThreadMessage, string>()

function contentOf(message: ThreadMessage): string {
  const known = contents.get(message)
  if (known !== undefined) return known
  const {sender_user_id, body, attachments} = message
  const content = [sender_user_id, body, ...attachments.map(({file_id}) => file_id).sort()].join('\n')
  contents.set(message, content)
  return content
}

const isRepeat = (one: ThreadMessage, other: ThreadMessage): boolean =>
  !one.system_event &&
  contentOf(one) === contentOf(other) &&
  Math.abs(instantOf(one.created_at) - instantOf(other.created_at)) <= repeatTime

/**
 * Where a connection breaks, browsers and phones send a request once more by themselves, and the server then has a
 * message twice. People are shown it once.
 */
export function withoutRepeats(messages: readonly ThreadMessage[]): readonly ThreadMessage[] {
  const latest = new Map<string, ThreadMessage>()
  return messages.filter(message => {
    const content = contentOf(message)
    const before = latest.get(content)
    latest.set(content, message)
    return !before || !isRepeat(message, before)
  })
}

/** The message and what else arrived of it. */
export const repeatsOf = (
  message: ThreadMessage,
  messages: readonly ThreadMessage[],
): readonly ThreadMessage[] => messages.filter(other => other.id === message.id || isRepeat(message, other))
