import {showAppSnackbar} from '#/components/floating/snackbar'
import {openWithPlatform} from '#/platform/open-file'
import {
  AttachmentDownloadException,
  DownloadCancelledException,
  StorageFullException,
} from '#/school/files/downloadFailures'
import {isPhoto, isVideo, sanitizeFileName} from '#/school/files/fileNames'
import {type DownloadRequest, LocalFileStore} from '#/school/files/LocalFileStore'
import {reportError} from '#/shell/crashReporting'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {runSingleFlight} from '#/state/runSingleFlight'

/** Fetches a file that the user asked for; tells when that fails. False when the user has stopped it. */
export async function fetchAttachment(attachment: DownloadRequest): Promise<boolean> {
  try {
    await service(LocalFileStore).download(attachment)
  } catch (error) {
    if (error instanceof DownloadCancelledException) return false
    reportError(error, 'fetchAttachment')
    showAppSnackbar(translate(reasonFor(error)), 'error')
  }
  return true
}

function reasonFor(error: unknown) {
  if (error instanceof StorageFullException) return 'dl.noSpace'
  // Trying again does not bring it back.
  return error instanceof AttachmentDownloadException ? 'dl.gone' : 'dl.failed'
}

/**
 * Opens an attachment by its type, once it is on this device. A photo opens among those of `others` that are here, so
 * that the user can go on to the next.
 */
export async function openAttachment(
  attachment: DownloadRequest,
  {others = [attachment], title}: {others?: readonly DownloadRequest[]; title?: string} = {},
): Promise<void> {
  await runSingleFlight('open-file', attachment.fileId, async () => {
    const router = service(Router)
    const page = router.current
    const isWanted = await fetchAttachment(attachment)
    // The user has gone on meanwhile: no page may open on top.
    if (!isWanted || router.current !== page) return

    const {files} = service(LocalFileStore).state
    const saved = files.get(attachment.fileId)
    if (isPhoto(attachment.mimeType)) {
      const photos = others.flatMap(({fileId, mimeType}) => (isPhoto(mimeType) && files.get(fileId)) || [])
      const initialIndex = Math.max(
        photos.findIndex(({fileId}) => fileId === attachment.fileId),
        0,
      )
      if (photos.length > 0) void router.push('/media-viewer', {photos, initialIndex})
    } else if (!saved) return
    else if (isVideo(attachment.mimeType)) void router.push('/video', {video: saved, title})
    else {
      const name = sanitizeFileName(saved.filename, saved.file.name)
      await openWithPlatform(saved.file, {name, mimeType: saved.mimeType}).catch(error => {
        reportError(error, 'openAttachment')
        showAppSnackbar(translate('No app on this device opens this file'), 'warning')
      })
    }
  })
}
