import type {ExistingAttachment} from '#/features/files/AttachmentUploadCubit'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'

export interface UnsentComment {
  readonly text: string
  readonly files: readonly ExistingAttachment[]
  /** Rejects when it could not be sent. */
  readonly sending: Promise<unknown>
}

const comments = new Map<string, UnsentComment>()

/**
 * Where a comment is kept while it is being sent, and after that when it failed once its page was left. Its writer, and
 * nobody else, finds it there again.
 */
export function unsentComment(postId: string) {
  const key = `${service(SessionCubit).state.user?.id} ${postId}`
  return {
    keep: (comment: UnsentComment) => void comments.set(key, comment),
    read: () => comments.get(key),
    forget: () => void comments.delete(key),
  }
}
