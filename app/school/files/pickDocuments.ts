import {picker} from '#/platform/picker'
import type {AttachmentPick} from '#/school/files/AttachmentSourceSheet'
import {isMedia, mimeTypeForFileName} from '#/school/files/fileNames'

/** Any files of the device, by the system's own means. Photos and videos alone count as such. */
export async function pickDocuments(): Promise<AttachmentPick> {
  const files = await picker.pickDocuments()
  return {files, asDocuments: !files.every(({name}) => isMedia(mimeTypeForFileName(name)))}
}
