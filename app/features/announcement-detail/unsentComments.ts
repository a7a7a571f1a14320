import type {ExistingAttachment} from '#/school/files/AttachmentUploadCubit'
import {Unsent} from '#/session/Unsent'

export interface WrittenComment {
  readonly text: string
  readonly files: readonly ExistingAttachment[]
}

/** By the announcement's id. */
export const unsentComments = new Unsent<string, WrittenComment>('comment')
