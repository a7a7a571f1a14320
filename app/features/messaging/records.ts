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
  /** The cursor for older messages. */
  readonly nextCursor: string | null
  readonly hasMore: boolean
}

/** The student about whom a ticket is opened. */
export interface NewTicketPreset {
  readonly studentUserId: string
  readonly studentName: string
}

/** The student of a ticket, with the class, since several may have one name. */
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

/** The title of a conversation: the names of the others. */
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

/** The moment of a time text; without one, a moment before all others. */
export const instantOf = (text: string | null | undefined): number =>
  (text && parseIsoDate(text)?.getTime()) || Number.NEGATIVE_INFINITY

/**
 * Whether others have written since the user last read. `mark` is the time up to which they have read on this device,
 * which the server may not have noted yet.
 */
export function isUnread(
  {kind, status, last_message, viewer_last_read_at}: ConversationSummary,
  userId: string | undefined,
  mark?: string,
): boolean {
  if (!last_message) return false
  const {sender_user_id: writer, sender_is_staff, created_at} = last_message
  // In a ticket the staff answer together, and automatic replies are no answer.
  const isSettled =
    kind === 'TICKET'
      ? status === 'SOLVED' || status === 'CLOSED' || (sender_is_staff && writer !== null)
      : writer === userId || writer === null
  return !isSettled && Math.max(instantOf(viewer_last_read_at), instantOf(mark)) < instantOf(created_at)
}

/** In milliseconds: for so long a sender can delete their message. */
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

/** The text of a line that the server has written into a ticket; undefined for people's messages. */
export function systemLineText({system_event, system_target}: ThreadMessage, {t}: Texts): string | undefined {
  const name = system_target ? fullNameOf(system_target) : ''
  if (system_event === 'MEMBER_ADDED') return t('msg.system.memberAdded', {name})
  if (system_event === 'MEMBER_REMOVED') return t('msg.system.memberRemoved', {name})
  const status = system_event?.replace('STATUS_', '') as keyof typeof ticketStatusLabels | undefined
  const label = status && ticketStatusLabels[status]
  return label && t('msg.system.statusChanged', {status: t(label)})
}

/**
 * The newest messages as they were just loaded, with the older ones from before. Where messages in between are missing,
 * only the new ones are left, and lead on from there.
 */
export function mergeFirstPage(page: MessagePage, held: MessagePage): MessagePage {
  const [oldest] = page.messages
  const place = oldest ? held.messages.findIndex(({id}) => id === oldest.id) : -1
  if (place < 0) return page
  return {...held, messages: [...held.messages.slice(0, place), ...page.messages]}
}

/** In milliseconds: a repeated message comes so soon after the first. */
const repeatTime = 5000

/** Kept for each message, since a long thread is compared whenever older messages come in. */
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
 * message twice. The thread shows it once.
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

/** The message with its repeats. */
export const repeatsOf = (
  message: ThreadMessage,
  messages: readonly ThreadMessage[],
): readonly ThreadMessage[] => messages.filter(other => other.id === message.id || isRepeat(message, other))
