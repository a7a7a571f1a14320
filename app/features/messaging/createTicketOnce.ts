import {MessagingRepository} from '#/features/messaging/MessagingRepository'
import type {TicketCreateInput} from '#/features/messaging/operations.generated'
import type {ConversationSummary} from '#/features/messaging/records'
import {makeOrFind} from '#/session/changeOrLook'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {whileSaving} from '#/state/unsavedChanges'

/** Opens a ticket. When the answer is lost it is looked for, so that parents are not written to twice. */
export function createTicketOnce(input: TicketCreateInput): Promise<ConversationSummary> {
  const repository = service(MessagingRepository)
  const userId = service(SessionCubit).state.user?.id
  const find = async () => {
    const {items} = await repository.listTickets(0, {statuses: ['OPEN']})
    return items.find(
      ({student_user_id, title, last_message}) =>
        student_user_id === input.student_user_id &&
        (title ?? undefined) === input.title &&
        last_message?.sender_user_id === userId &&
        last_message?.body === input.body,
    )
  }
  return whileSaving(makeOrFind(() => repository.createTicket(input), find))
}
