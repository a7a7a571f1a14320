import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar} from '#/components/floating/snackbar'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {canShow} from '#/platform/picture'
import {type AttachmentPick, AttachmentSourceSheet} from '#/school/files/AttachmentSourceSheet'
import type {AttachmentUploadCubit} from '#/school/files/AttachmentUploadCubit'
import {isPhoto, mimeTypeForFileName} from '#/school/files/fileNames'
import {RecentDocumentsStore} from '#/school/files/RecentDocumentsStore'
import {SessionCubit} from '#/session/SessionCubit'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {sideBySide} from '#/state/sideBySide'
import type {PageScope} from '#/state/useHolder'

interface ComposerPick {
  /** The message's text so far, to go on with beside the photos; without it they are not shown first. */
  readonly caption?: string
  readonly inGallery?: boolean
}

/** Lets the user choose files for a message. Answers the caption that was written with them, if any was asked for. */
export async function pickComposerAttachments(
  page: PageScope,
  attachments: AttachmentUploadCubit,
  {caption, inGallery = false}: ComposerPick = {},
): Promise<string | undefined> {
  const {room} = attachments
  if (room < 1) return showAttachmentLimitNotice(attachments.maximum)
  const pick = await openSheet<AttachmentPick>(page, close => (
    <AttachmentSourceSheet limit={room} onPick={close} />
  ))
  if (!pick) return undefined

  const {asDocuments: asDocument} = pick
  const files = pick.files.slice(0, attachments.room)
  void warnOfUnshownPictures(files)
  const isReviewed = !asDocument && caption !== undefined
  const reviewed = isReviewed
    ? await service(Router).push('/media-preview', {files, caption})
    : {files, caption: undefined}
  if (!reviewed) return undefined

  const {photoQuality, videoQuality} = service(SessionCubit).state
  attachments.addFiles(reviewed.files, {inGallery, asDocument, photoQuality, videoQuality})
  if (files.length < pick.files.length) showAttachmentLimitNotice(attachments.maximum)
  if (asDocument) service(RecentDocumentsStore).record(files)
  return reviewed.caption
}

/** Warns of pictures that are broken, or that only iPhones can read. They may be sent all the same. */
async function warnOfUnshownPictures(files: readonly LocalFile[]) {
  const pictures = files.filter(({name}) => isPhoto(mimeTypeForFileName(name)))
  const count = (await sideBySide(pictures, canShow)).filter(isShown => !isShown).length
  if (count > 0) showAppSnackbar(translate('attach.unshown', {count}), 'warning')
}

function showAttachmentLimitNotice(maximum: number): undefined {
  showAppSnackbar(translate('attach.maxN', {count: maximum}), 'warning')
}
