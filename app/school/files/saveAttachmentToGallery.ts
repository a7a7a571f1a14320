import {saveToPhotoLibrary} from '#/platform/photo-library'
import {sanitizeFileName} from '#/school/files/fileNames'
import {type DownloadRequest, LocalFileStore} from '#/school/files/LocalFileStore'
import {service} from '#/shell/service'

/** Copies a photo or video to the user's own, under its name in the program. */
export async function saveAttachmentToGallery(attachment: DownloadRequest): Promise<void> {
  const file = await service(LocalFileStore).download(attachment)
  await saveToPhotoLibrary(file, sanitizeFileName(attachment.filename, file.name))
}
