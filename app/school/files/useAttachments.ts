import {AttachmentUploadCubit, type ExistingAttachment} from '#/school/files/AttachmentUploadCubit'
import {useOwnHolder} from '#/state/useHolder'

/** The files of what is written in this view; `given` are there already. */
export const useAttachments = (maximum: number, given: readonly ExistingAttachment[] = []) =>
  useOwnHolder(() => {
    const attachments = new AttachmentUploadCubit(maximum)
    attachments.seedExisting(given)
    return attachments
  })
