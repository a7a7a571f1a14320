import type {ConversationSummary, NewTicketPreset} from '#/features/messaging/records'
import {findStudentName} from '#/school/students/findStudent'
import {route} from '#/shell/router/Route'
import {argumentsWith, type Ids, recordIn} from '#/shell/router/readExtra'
import {service} from '#/shell/service'

interface TicketArguments {
  readonly ticketId: string
  readonly [name: string]: unknown
}

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/contact': undefined
    '/supervisor/messages': undefined
    '/supervisor/messages/chat': ConversationSummary
    '/supervisor/messages/new': undefined
    '/supervisor/messages/new-ticket': NewTicketPreset | undefined
    '/supervisor/messages/ticket': TicketArguments
    '/teacher/contact': undefined
    '/teacher/messages': undefined
    '/teacher/messages/chat': ConversationSummary
    '/teacher/messages/new': undefined
    '/teacher/messages/new-ticket': NewTicketPreset | undefined
    '/teacher/messages/ticket': TicketArguments
  }

  interface PageAnswers {
    /** The new ticket's id. */
    '/supervisor/messages/new-ticket': string
    '/teacher/messages/new-ticket': string
  }
}

const hub = async () => (await import('#/features/messaging/MessagesHubScreen')).MessagesHubScreen
const chat = async () => (await import('#/features/messaging/ChatScreen')).ChatScreen
const newConversation = async () =>
  (await import('#/features/messaging/NewConversationScreen')).NewConversationScreen
const newTicket = async () => (await import('#/features/messaging/NewTicketScreen')).NewTicketScreen
const ticket = async () => (await import('#/features/messaging/TicketThreadScreen')).TicketThreadScreen

const readConversation = (extra: unknown) => recordIn<ConversationSummary>(extra)
const readTicket = argumentsWith<TicketArguments>('ticketId')
const readPreset = (extra: unknown) => recordIn<NewTicketPreset>(extra)

async function findConversation({id}: Ids) {
  const {MessagingRepository} = await import('#/features/messaging/MessagingRepository')
  return service(MessagingRepository).getConversation(id!)
}

/** Without the child's name, the page must not open: the letter would be for somebody unknown. */
async function findPreset(ids: Ids): Promise<NewTicketPreset | null> {
  const {studentUserId, studentName} = {studentName: undefined, ...(await findStudentName(ids))}
  return studentName ? {studentUserId, studentName} : null
}

export const routes = [
  route({path: '/supervisor/contact', screen: hub}),
  route({path: '/supervisor/messages', screen: hub}),
  route({
    path: '/supervisor/messages/chat',
    screen: chat,
    read: readConversation,
    without: '/supervisor/messages',
    again: findConversation,
  }),
  route({path: '/supervisor/messages/new', screen: newConversation}),
  route({path: '/supervisor/messages/new-ticket', screen: newTicket, read: readPreset, again: findPreset}),
  route({
    path: '/supervisor/messages/ticket',
    screen: ticket,
    read: readTicket,
    without: '/supervisor/messages',
    again: 'ids',
  }),
  route({path: '/teacher/contact', screen: hub}),
  route({path: '/teacher/messages', screen: hub}),
  route({
    path: '/teacher/messages/chat',
    screen: chat,
    read: readConversation,
    without: '/teacher/messages',
    again: findConversation,
  }),
  route({path: '/teacher/messages/new', screen: newConversation}),
  route({path: '/teacher/messages/new-ticket', screen: newTicket, read: readPreset, again: findPreset}),
  route({
    path: '/teacher/messages/ticket',
    screen: ticket,
    read: readTicket,
    without: '/teacher/messages',
    again: 'ids',
  }),
]
