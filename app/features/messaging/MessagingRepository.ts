import type {TicketStatus} from '#/api/types.generated'
import * as operations from '#/features/messaging/operations.generated'
import type {ConversationSummary, MessagePage, Recipient, ThreadMessage} from '#/features/messaging/records'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'
import type {ListPage} from '#/state/ListPage'

const conversationsPerPage = 20
const messagesPerPage = 30

export interface TicketFilter {
  /** Tickets of every status without it. */
  readonly statuses?: readonly TicketStatus[] | undefined
  readonly search?: string
  /** Tickets about this student alone. */
  readonly studentUserId?: string | undefined
}

interface MessageContent {
  readonly body: string
  readonly fileIds: readonly string[]
}

/** The school's conversations and tickets on the server. A ticket is a conversation too. */
export class MessagingRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  listConversations(offset: number, limit = conversationsPerPage): Promise<ListPage<ConversationSummary>> {
    return this.api.runGraphQLQuery(operations.conversationList, {input: {limit, offset}})
  }

  getConversation(id: string): Promise<ConversationSummary> {
    return this.api.runGraphQLQuery(operations.conversationGet, {id})
  }

  /** A new conversation with these people, or the one that they have already. */
  createConversation(participant_user_ids: readonly string[]): Promise<ConversationSummary> {
    return this.api.runGraphQLMutation(operations.conversationCreate, {input: {participant_user_ids}})
  }

  setConversationMuted(conversationId: string, is_muted: boolean) {
    return this.api.runGraphQLMutation(operations.conversationMuteToggle, {conversationId, is_muted})
  }

  setConversationBlocked(conversationId: string, is_blocked: boolean) {
    return this.api.runGraphQLMutation(operations.conversationBlockToggle, {conversationId, is_blocked})
  }

  markConversationRead(conversationId: string) {
    return this.api.runGraphQLMutation(operations.conversationMarkRead, {conversationId})
  }

  /** The newest messages, or those before the cursor `before`; the oldest first. */
  async listMessages(conversation_id: string, before?: string | null): Promise<MessagePage> {
    const input = {filter: {conversation_id}, limit: messagesPerPage, ...(before && {before})}
    const {items, next_cursor, has_more} = await this.api.runGraphQLQuery(operations.messageList, {input})
    return {messages: [...items].reverse(), nextCursor: next_cursor, hasMore: has_more}
  }

  /** `isAcknowledged`: also when a colleague's reply has not been read yet. */
  sendMessage(
    conversation_id: string,
    {body, fileIds}: MessageContent,
    isAcknowledged = false,
  ): Promise<ThreadMessage> {
    const input = {
      conversation_id,
      body,
      ...(fileIds.length > 0 && {attachment_file_ids: fileIds}),
      ...(isAcknowledged && {acknowledge_unread: true}),
    }
    return this.api.runGraphQLMutation(operations.messageSend, {input})
  }

  deleteMessage(id: string): Promise<ThreadMessage> {
    return this.api.runGraphQLMutation(operations.messageDelete, {id})
  }

  /** The people to whom the user may write. */
  listMessageableRecipients(search = ''): Promise<readonly Recipient[]> {
    const filter = search ? {search} : {}
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.messageableRecipientList, {input: {filter, ...page}}),
    )
  }

  listTickets(
    {statuses, search, studentUserId}: TicketFilter,
    offset: number,
    limit = conversationsPerPage,
  ): Promise<ListPage<ConversationSummary>> {
    const input = {
      limit,
      offset,
      ...(search && {search}),
      ...(statuses && {statuses}),
      ...(studentUserId && {student_user_id: studentUserId}),
    }
    return this.api.runGraphQLQuery(operations.ticketList, {input})
  }

  getTicket(id: string): Promise<ConversationSummary> {
    return this.api.runGraphQLQuery(operations.ticketGet, {id})
  }

  createTicket(input: operations.TicketCreateInput): Promise<ConversationSummary> {
    return this.api.runGraphQLMutation(operations.ticketCreate, {input})
  }

  setTicketStatus(conversation_id: string, status: TicketStatus): Promise<ConversationSummary> {
    return this.api.runGraphQLMutation(operations.ticketStatusSet, {input: {conversation_id, status}})
  }

  addTicketMember(conversation_id: string, user_id: string): Promise<ConversationSummary> {
    return this.api.runGraphQLMutation(operations.ticketMemberAdd, {input: {conversation_id, user_id}})
  }

  removeTicketMember(conversation_id: string, user_id: string): Promise<ConversationSummary> {
    return this.api.runGraphQLMutation(operations.ticketMemberRemove, {input: {conversation_id, user_id}})
  }
}
