import {addConversations} from '../../sample/conversations'
import {attach} from '../../service/attach'
import {staffRoles} from '../../service/Call'
import {by, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, forbidden, invalid} from '../../service/refusals'
import type {Conversation, Message, User} from '../../service/schema.generated'
import {matchesSearch} from '../../service/text'
import {fullNameOf} from '../people/fullNameOf'
import {autoReplyNow} from './autoReplyNow'
import {
  addMessage,
  conversationFor,
  latestFirst,
  lifeOf,
  messagesOf,
  readUntil,
  tellParticipants,
  waitingMessages,
  writeMessage,
  writtenBy,
} from './conversations'
import {markNewsRead, notify} from './notify'

/** Writers can delete a message for so long. */
const deletionMinutes = 5

const usualPage = 30

/** The average time between the messages of `writeForYears`. */
const secondsBetween = 9 * 3600

export const rules: Rules = {
  computed: {
    Conversation: {
      // Lines about a ticket's status or members are no messages that need an answer.
      last_message: ({id}, {Message}) =>
        Message.where({conversation_id: id}).findLast(({system_event}) => !system_event) ?? null,
    },
  },

  perViewer: {
    Conversation: {
      viewer_last_read_at: (conversation, {user}) => readUntil(conversation, user),
      viewer_has_blocked: (conversation, {user}) => lifeOf(conversation).blockedBy.has(user.id),
    },
  },

  queries: {
    conversationList({school, user}, {input}) {
      const own = school.Conversation.where({kind: 'DIRECT'}).filter(talk => talk.participants.includes(user))
      return page(own, input, latestFirst)
    },

    conversationGet: (call, {id}) => conversationFor(call, id),

    conversationUnreadCount({school, user}) {
      const own = school.Conversation.all.filter(({participants}) => participants.includes(user))
      return own.filter(talk => waitingMessages(school, talk, user) > 0).length
    },

    messageList(call, {input: {filter, limit, before}}) {
      const conversation = conversationFor(call, filter.conversation_id)
      const messages = messagesOf(call.school, conversation)
      const end = before ? messages.findIndex(({id}) => id === before) : messages.length
      const start = Math.max(0, end - (limit ?? usualPage))
      const items = messages.slice(start, end).reverse()
      return {items, has_more: start > 0, next_cursor: start > 0 ? items.at(-1)!.id : null}
    },

    messageableRecipientList(call, {input}) {
      const {school, user} = call
      // Supervisors also choose here whom they add to a ticket.
      if (!user.role.endsWith('SUPERVISOR')) call.requirePermission('MESSAGE_SEND')
      const others = school.User.all.filter(
        person =>
          person !== user &&
          person.status === 'ACTIVE' &&
          staffRoles.includes(person.role) &&
          matchesSearch(input?.filter?.search, [person.first_name, person.last_name]),
      )
      return page(others, input, by('first_name', 'last_name'))
    },
  },

  mutations: {
    conversationCreate(call, {input}) {
      call.requirePermission('MESSAGE_SEND')
      const {school, user} = call
      const others = input.participant_user_ids.map(id => school.User.get(id)).filter(one => one !== user)
      if (others.length === 0 || others.some(({role}) => !staffRoles.includes(role))) throw forbidden()
      const people = [...new Set([user, ...others])]
      const present = school.Conversation.where({kind: 'DIRECT'}).find(
        ({participants}) =>
          participants.length === people.length && people.every(person => participants.includes(person)),
      )
      return present ?? school.Conversation.add(directBetween(school.settings.id, people))
    },

    conversationMarkRead(call, {conversationId}) {
      const conversation = conversationFor(call, conversationId)
      const {school, user} = call
      const others = conversation.read_states.filter(state => state.user !== user)
      const read_states = [...others, {user, last_read_at: school.service.clock.instant()}]
      school.Conversation.change(school.Conversation.get(conversation.id), {read_states})
      markNewsRead(school, conversation.id, user)
      return true
    },

    conversationMuteToggle(call, {conversationId, is_muted}) {
      const {mutedBy} = lifeOf(conversationFor(call, conversationId))
      if (is_muted) mutedBy.add(call.user.id)
      else mutedBy.delete(call.user.id)
      return is_muted
    },

    conversationBlockToggle(call, {conversationId, is_blocked}) {
      const conversation = conversationFor(call, conversationId, 'DIRECT')
      const {blockedBy} = lifeOf(conversation)
      if (is_blocked) blockedBy.add(call.user.id)
      else blockedBy.delete(call.user.id)
      return is_blocked
    },

    messageSend(call, {input}) {
      const {school, user} = call
      const conversation = conversationFor(call, input.conversation_id)
      if (lifeOf(conversation).blockedBy.size > 0) throw conflict(isBlocked)
      if (!conversation.participants.some(({id}) => id !== user.id && school.User.find(id)))
        throw conflict(nobodyElse)
      if (conversation.kind === 'TICKET') {
        if (conversation.status === 'CLOSED') throw conflict(isClosed)
        if (!conversation.participants.some(({id, role}) => role === 'PARENT' && school.User.find(id)))
          throw conflict(noParent)
        if (!input.acknowledge_unread && hasUnreadReply(messagesOf(school, conversation), conversation, user))
          throw conflict(unreadReply, 'UNREAD_STAFF_REPLY')
      }
      const attachments = attach(school, input.attachment_file_ids) ?? []
      if (!input.body.trim() && attachments.length === 0) throw invalid('body', isEmpty)
      return writeMessage(school, conversation, user, {body: input.body, attachments})
    },

    messageDelete(call, {id}) {
      const {school, user} = call
      const message = school.Message.get(id)
      const conversation = conversationFor(call, message.conversation_id)
      const age = school.service.clock.now().getTime() - Date.parse(message.created_at)
      if (message.sender_user_id !== user.id || age > deletionMinutes * 60_000) throw forbidden(isTooLate)
      const deleted = school.Message.change(message, {is_deleted: true, body: null, attachments: []})
      tellParticipants(school, conversation)
      return deleted
    },
  },

  controls: {
    /** A parent writes to the school's owner, in the first open ticket or one that is named. */
    messageAsParent(
      {schools: [school]},
      {body = 'متى يبدأ الاجتماع؟', ...wanted}: Partial<Conversation> & {body?: string},
    ) {
      const ticket = school!.Conversation.where({kind: 'TICKET', status: 'OPEN', ...wanted})[0]!
      const parent = ticket.participants.find(({role}) => role === 'PARENT')!
      writeMessage(school!, ticket, parent, {body})
      const {mutedBy} = lifeOf(ticket)
      const name = fullNameOf(parent)
      notify(
        school!,
        ticket.participants.filter(person => person !== parent && !mutedBy.has(person.id)),
        {
          title: {ar: name, en: name},
          body: {ar: body, en: body},
          category: 'MESSAGE',
          event: 'message.new',
          entity_type: 'ticket',
          entity_id: ticket.id,
        },
      )
      const rule = autoReplyNow(school!)
      const isAnswered = messagesOf(school!, ticket).at(-2)?.auto_kind
      if (rule && !isAnswered) {
        const reply = {auto_kind: 'OUT_OF_HOURS', sender_is_staff: true}
        addMessage(school!, ticket, {...reply, body: rule.message ?? usualAutoReply})
      }
    },

    /** Makes the first conversation between two members of staff as long as one that has gone on for years. */
    writeForYears({schools: [school]}, {count = 2000}: {count?: number}) {
      const conversation = school!.Conversation.where({kind: 'DIRECT'})[0]!
      const {participants, id: conversation_id} = conversation
      const present = school!.Message.where({conversation_id})
      const writtenAt = (number: number) => ({
        created_at: school!.service.clock.inSeconds((number - count) * secondsBetween),
      })
      for (const [index, message] of present.entries()) school!.Message.change(message, writtenAt(index + 1))
      for (let number = present.length + 1; number <= count; number++) {
        const writer = participants[Math.floor(number / 3) % participants.length]!
        const body = `${number}: ${'هل وصلت الحافلة؟ نعم، قبل قليل. '.repeat(1 + (number % 4))}`
        school!.Message.add({...writtenBy(writer), ...writtenAt(number), conversation_id, body})
      }
    },
  },

  sample({full}, random) {
    addConversations(full, random)
  },
}

const directBetween = (school_id: string, people: readonly User[]): Partial<Conversation> => ({
  kind: 'DIRECT',
  school_id,
  status: 'OPEN',
  participants: [...people],
  members: people.map(user => ({user, is_removable: false})),
})

/** Whether a colleague has answered the parents since the sender last read the ticket. */
function hasUnreadReply(messages: readonly Message[], conversation: Conversation, sender: User) {
  const since = readUntil(conversation, sender) ?? ''
  return messages.some(
    ({sender_user_id, sender_is_staff, auto_kind, created_at}) =>
      sender_is_staff && !auto_kind && sender_user_id && sender_user_id !== sender.id && created_at > since,
  )
}

const usualAutoReply = 'شكراً لرسالتك. المدرسة مغلقة الآن، وسنرد عليك في أقرب وقت خلال الدوام.'

const isBlocked = {ar: 'هذه المحادثة محظورة', en: 'This conversation is blocked'}
const nobodyElse = {
  ar: 'لم يبقَ أحد غيرك في هذه المحادثة، ولن تصل الرسالة إلى أحد.',
  en: 'Nobody else is left in this conversation, so nobody would get the message.',
}
const noParent = {
  ar: 'لم يبقَ أي ولي أمر في هذه التذكرة، ولن تصل الرسالة إلى أحد.',
  en: 'No parent is left on this ticket, so nobody would get the message.',
}
const isClosed = {ar: 'هذه التذكرة مغلقة', en: 'This ticket is closed'}
const isEmpty = {ar: 'اكتب رسالة أو أرفق ملفاً', en: 'Write something or attach a file'}
const isTooLate = {ar: 'لم يعد بالإمكان حذف هذه الرسالة', en: 'This message can no longer be deleted'}
const unreadReply = {
  ar: 'ردّ زميل لك ولم تقرأ رده بعد',
  en: 'A colleague has replied, and you have not read it yet',
}
