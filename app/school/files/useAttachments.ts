import {AttachmentUploadCubit, type ExistingAttachment} from '#/school/files/AttachmentUploadCubit'
import {useOwnHolder} from '#/state/useHolder'

/** The files of a message that is written in this view; it already has the `given` ones. */
export const useAttachments = (maximum: number, given: readonly ExistingAttachment[] = []) =>
  useOwnHolder(() => {
    const attachments = new AttachmentUploadCubit(maximum)
    attachments.seedExisting(given)
    return attachments
  })
