import {MessagingRepository} from '#/features/messaging/MessagingRepository'
import type {TicketCreateInput} from '#/features/messaging/operations.generated'
import {type ConversationSummary, instantOf, repeatTime} from '#/features/messaging/records'
import {isAfter, makeOrFind} from '#/session/changeOrLook'
import {SessionCubit} from '#/session/SessionCubit'
import {reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'
import {whileSaving} from '#/state/unsavedChanges'

/**
 * Opens a ticket. When the answer is lost it is looked for, so that parents are not written to twice; first of all where
 * it may have been opened `since` then.
 */
export async function createTicketOnce(
  input: TicketCreateInput,
  since?: number,
): Promise<ConversationSummary> {
  const repository = service(MessagingRepository)
  const userId = service(SessionCubit).state.user?.id
  const findAll = async () => {
    const {items} = await repository.listTickets(0, {statuses: ['OPEN']})
    return items.filter(
      ({student_user_id, title, last_message}) =>
        student_user_id === input.student_user_id &&
        (title ?? undefined) === input.title &&
        last_message?.sender_user_id === userId &&
        last_message?.body === input.body,
    )
  }
  const find = async () => (await findAll())[0]
  const before = since && (await findAll()).find(({last_message}) => isAfter(last_message?.created_at, since))
  if (before) return before
  const ticket = await whileSaving(makeOrFind(() => repository.createTicket(input), find))

  // Where a connection breaks, browsers and phones send a request once more by themselves: parents shall answer in one.
  const closeOthers = async () => {
    for (const other of await findAll()) {
      const distance = instantOf(other.last_message?.created_at) - instantOf(ticket.last_message?.created_at)
      if (other.id !== ticket.id && Math.abs(distance) <= repeatTime)
        await repository.setTicketStatus(other.id, 'CLOSED')
    }
  }
  closeOthers().catch(error => reportError(error, 'createTicketOnce'))
  return ticket
}
