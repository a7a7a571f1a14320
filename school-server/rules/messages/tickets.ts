import {attach} from '../../service/attach'
import type {Call} from '../../service/Call'
import {page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, filled, forbidden} from '../../service/refusals'
import type {User} from '../../service/schema.generated'
import {matchesSearch} from '../../service/text'
import {fullNameOf} from '../people/fullNameOf'
import {studentOfUser} from '../people/scope'
import {parentsOf} from '../students/parentLinks'
import {changeTicket, conversationFor, latestFirst, writeMessage} from './conversations'
import {ticketMembers} from './ticketMembers'

export const rules: Rules = {
  perViewer: {
    ConversationMember: {
      // General supervisors stay on every ticket, and nobody removes themselves.
      is_removable: ({user: member}, {user}) =>
        isInCharge(user) && member !== user && member?.role !== 'GENERAL_SUPERVISOR',
    },
  },

  queries: {
    ticketList({school, user}, {input}) {
      const {search, status, statuses, student_user_id} = input ?? {}
      const tickets = school.Conversation.where({kind: 'TICKET', status, student_user_id}).filter(
        ticket =>
          ticket.participants.includes(user) &&
          (!statuses?.length || statuses.includes(ticket.status)) &&
          matchesSearch(search, [
            ticket.title,
            ticket.student && fullNameOf(ticket.student),
            ticket.student?.student_profile?.student_number,
            ...ticket.participants.filter(({role}) => role === 'PARENT').map(fullNameOf),
            ticket.last_message?.body,
          ]),
      )
      return page(tickets, input, latestFirst)
    },

    ticketGet: (call, {id}) => conversationFor(call, id, 'TICKET'),
  },

  mutations: {
    ticketCreate(call, {input}) {
      call.requirePermission('STUDENT_VIEW')
      const {school, user} = call
      if (user.role === 'DRIVER') throw forbidden()
      const student = studentOfUser(call, input.student_user_id)
      const body = filled('body', input.body)
      const parents = parentsOf(school, student.user_id)
      if (parents.length === 0) throw conflict(hasNoParents)
      const attachments = attach(school, input.attachment_file_ids) ?? []
      const members = ticketMembers(school, student, user)
      const ticket = school.Conversation.add({
        kind: 'TICKET',
        school_id: school.settings.id,
        status: 'OPEN',
        title: input.title?.trim() || null,
        student_user_id: student.user_id,
        subject_id: input.subject_id ?? null,
        participants: [...members, ...parents],
        members: members.map(member => ({user: member, is_removable: false})),
      })
      writeMessage(school, ticket, user, {body, attachments})
      return ticket
    },

    ticketStatusSet(call, {input: {conversation_id, status}}) {
      const ticket = ticketInCharge(call, conversation_id)
      if (ticket.status === status) return ticket
      return changeTicket(call.school, ticket, {status}, {system_event: `STATUS_${status}`})
    },

    ticketMemberAdd(call, {input: {conversation_id, user_id}}) {
      const ticket = ticketInCharge(call, conversation_id)
      const person = call.school.User.get(user_id)
      if (person.role === 'PARENT' || person.role === 'STUDENT') throw forbidden()
      if (ticket.participants.includes(person)) throw conflict(isMember)
      const change = {
        participants: [...ticket.participants, person],
        members: [...ticket.members, {user: person, is_removable: true}],
      }
      return changeTicket(call.school, ticket, change, {system_event: 'MEMBER_ADDED', system_target: person})
    },

    ticketMemberRemove(call, {input: {conversation_id, user_id}}) {
      const ticket = ticketInCharge(call, conversation_id)
      const person = call.school.User.get(user_id)
      const staysAlways = person.role === 'GENERAL_SUPERVISOR' || person.role === 'PARENT'
      if (staysAlways || person === call.user) throw forbidden()
      if (!ticket.participants.includes(person)) return ticket
      const change = {
        participants: ticket.participants.filter(other => other !== person),
        members: ticket.members.filter(({user}) => user !== person),
      }
      return changeTicket(call.school, ticket, change, {
        system_event: 'MEMBER_REMOVED',
        system_target: person,
      })
    },
  },
}

const isInCharge = ({role}: User) => role === 'GENERAL_SUPERVISOR' || role === 'SUPERVISOR'

function ticketInCharge(call: Call, id: string) {
  if (!isInCharge(call.user)) throw forbidden()
  return conversationFor(call, id, 'TICKET')
}

const isMember = {ar: 'هذا الشخص مشارك في التذكرة', en: 'This person is on the ticket already'}
const hasNoParents = {
  ar: 'لا يوجد ولي أمر مرتبط بهذا الطالب، ولن تصل الرسالة إلى أحد.',
  en: 'No parent is linked to this student, so nobody would get the message.',
}
