import type {ExistingAttachment} from '#/features/files/AttachmentUploadCubit'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'

interface UnsentComment {
  readonly text: string
  readonly files: readonly ExistingAttachment[]
}

const comments = new Map<string, UnsentComment>()

/**
 * Where a comment is kept that could not be sent after its page was left. It is there again when its writer, and
 * nobody else, comes back to the announcement.
 */
export function unsentComment(postId: string) {
  const key = `${service(SessionCubit).state.user?.id} ${postId}`
  return {
    keep: (comment: UnsentComment) => void comments.set(key, comment),
    take(): UnsentComment | undefined {
      const comment = comments.get(key)
      comments.delete(key)
      return comment
    },
  }
}
