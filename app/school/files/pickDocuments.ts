import {picker} from '#/platform/picker'
import type {AttachmentPick} from '#/school/files/AttachmentSourceSheet'
import {isMedia, mimeTypeForFileName} from '#/school/files/fileNames'

/** Lets the user choose any files of the device. Where all of them are photos and videos, they are sent as such. */
export async function pickDocuments(): Promise<AttachmentPick> {
  const files = await picker.pickDocuments()
  return {files, asDocuments: !files.every(({name}) => isMedia(mimeTypeForFileName(name)))}
}
