import type {Call} from './Call'
import {notFound} from './refusals'
import type {School} from './School'
import type {Conversation, Message, User} from './schema.generated'

/** What no record of a conversation holds. */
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

/** For those who do not take part in it, there is none. */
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

/** The one in which something was said last comes first. */
export const latestFirst = (one: Conversation, other: Conversation) =>
  activityOf(one) < activityOf(other) ? 1 : -1

const activityOf = ({last_message, created_at}: Conversation) => last_message?.created_at ?? created_at

/** Everybody in the conversation hears of a message at once. */
export function addMessage(school: School, conversation: Conversation, message: Partial<Message>): Message {
  const added = school.Message.add({...message, conversation_id: conversation.id})
  tellParticipants(school, conversation)
  return added
}

export function tellParticipants(school: School, {participants}: Conversation) {
  for (const {id} of participants) school.service.streams.send(`user ${id}`, {type: 'MESSAGE_NEW'})
}

/** What somebody wrote. */
export const writtenBy = ({id, role}: User) => ({
  sender_user_id: id,
  sender_is_staff: role !== 'PARENT',
})
