import {notifications} from '#/platform/notifications'
import {attachmentKindLabel} from '#/school/files/BackgroundTransfer'
import type {UnfinishedDownload} from '#/school/files/unfinishedDownloads'
import {translate} from '#/shell/texts/translate'

/** Tells somebody who looks elsewhere how a download has ended. A tap leads back to where it was started. */
export function notifyOfDownload({request, priority, origin}: UnfinishedDownload, hasFailed: boolean): void {
  const {fileId, mimeType} = request
  const content = {download: origin ?? {}}
  if (priority === 'user') {
    const title = translate(hasFailed ? 'dl.notif.failed' : 'dl.notif.complete')
    notifications.show({id: `attachment-${fileId}`, title, text: attachmentKindLabel(mimeType), content})
  } else if (!hasFailed) {
    const [title, text] = [translate('dl.notif.savedTitle'), translate('dl.notif.savingBody')]
    notifications.show({id: 'attachments-auto', title, text, content})
  }
}
