import type {Call} from '../../service/Call'
import {notFound} from '../../service/refusals'
import type {School} from '../../service/School'
import type {Conversation, Message, MessageSystemEvent, User} from '../../service/schema.generated'
import {markNewsRead} from './notify'

/** Data about a conversation for which the schema has no records. */
interface ConversationLife {
  readonly blockedBy: Set<string>
  readonly mutedBy: Set<string>
}

const lives = new WeakMap<object, ConversationLife>()

export function lifeOf(conversation: Conversation): ConversationLife {
  const life = lives.get(conversation) ?? {blockedBy: new Set(), mutedBy: new Set()}
  lives.set(conversation, life)
  return life
}

/** Not found for callers who do not take part in the conversation. */
export function conversationFor({school, user}: Call, id: string, kind?: Conversation['kind']) {
  const conversation = school.Conversation.get(id)
  const isWanted = !kind || conversation.kind === kind
  if (!isWanted || !conversation.participants.includes(user)) throw notFound()
  return conversation
}

export const readUntil = ({read_states}: Conversation, {id}: User): string | null =>
  read_states.find(({user}) => user?.id === id)?.last_read_at ?? null

export const messagesOf = (school: School, {id}: Conversation): readonly Message[] =>
  school.Message.where({conversation_id: id})

/** Counts the messages since the reader last read or answered. In a ticket, an answer by any of the staff will do. */
export function waitingMessages(school: School, conversation: Conversation, reader: User): number {
  const isTicket = conversation.kind === 'TICKET'
  if (isTicket && isDone(conversation)) return 0
  const written = messagesOf(school, conversation).filter(({sender_user_id}) => sender_user_id)
  const answer = written.findLastIndex(({sender_user_id, sender_is_staff}) =>
    isTicket ? sender_is_staff : sender_user_id === reader.id,
  )
  const since = readUntil(conversation, reader) ?? ''
  return written.slice(answer + 1).filter(({created_at}) => created_at > since).length
}

/** The conversation with the latest message comes first. */
export const latestFirst = (one: Conversation, other: Conversation) =>
  activityOf(one) < activityOf(other) ? 1 : -1

const activityOf = ({last_message, created_at}: Conversation) => last_message?.created_at ?? created_at

export function addMessage(school: School, conversation: Conversation, message: Partial<Message>): Message {
  const added = school.Message.add({...message, conversation_id: conversation.id})
  tellParticipants(school, conversation)
  return added
}

/** An answer to parents marks the notices of their messages as read. A parent's message opens a solved ticket again. */
export function writeMessage(
  school: School,
  conversation: Conversation,
  writer: User,
  content: Pick<Partial<Message>, 'body' | 'attachments'>,
): Message {
  if (writer.role !== 'PARENT') markNewsRead(school, conversation.id)
  else if (conversation.status === 'SOLVED')
    changeTicket(school, conversation, {status: 'OPEN'}, {system_event: 'STATUS_OPEN'})
  return addMessage(school, conversation, {...writtenBy(writer), ...content})
}

interface SystemLine {
  readonly system_event: MessageSystemEvent
  readonly system_target?: User
}

/** Changes a ticket, and says so in a line among its messages. */
export function changeTicket(
  school: School,
  ticket: Conversation,
  change: Partial<Conversation>,
  line: SystemLine,
): Conversation {
  const changed = school.Conversation.change(school.Conversation.get(ticket.id), change)
  if (isDone(changed)) markNewsRead(school, ticket.id)
  addMessage(school, changed, {...line, sender_is_staff: true})
  return changed
}

const isDone = ({status}: Conversation): boolean => status === 'SOLVED' || status === 'CLOSED'

export function tellParticipants(school: School, {participants}: Conversation) {
  for (const {id} of participants) school.service.streams.send(`user ${id}`, {type: 'MESSAGE_NEW'})
}

export const writtenBy = ({id, role}: User) => ({
  sender_user_id: id,
  sender_is_staff: role !== 'PARENT',
})
