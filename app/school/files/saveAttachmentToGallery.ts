import {saveToPhotoLibrary} from '#/platform/photo-library'
import {sanitizeFileName} from '#/school/files/fileNames'
import {type DownloadRequest, LocalFileStore} from '#/school/files/LocalFileStore'
import {service} from '#/shell/service'

/** Puts a photo or video among the user's own, under the name that it bears here. */
export async function saveAttachmentToGallery(attachment: DownloadRequest): Promise<void> {
  const file = await service(LocalFileStore).download(attachment)
  await saveToPhotoLibrary(file, sanitizeFileName(attachment.filename, file.name))
}
