import type {NewTicketPreset} from '#/features/messaging/records'
import type {ExistingAttachment} from '#/school/files/AttachmentUploadCubit'
import {Unsent} from '#/session/Unsent'

interface WrittenTicket {
  readonly student: NewTicketPreset | undefined
  readonly title: string
  readonly body: string
  /** Those that the server has. */
  readonly files: readonly ExistingAttachment[]
}

/** By the student on whose page the ticket was begun, if any. */
export const unsentTickets = new Unsent<string | undefined, WrittenTicket>('ticket')
