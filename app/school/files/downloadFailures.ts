import {AppException} from '#/session/AppException'
import {translate} from '#/shell/texts/translate'

/** The download was ended on purpose: nobody needs to be told. */
export class DownloadCancelledException extends Error {}

/** The bytes so far stay, and the next download of the file goes on from there. */
export class DownloadPausedException extends DownloadCancelledException {}

/** The server does not give the file. */
export class AttachmentDownloadException extends Error {
  constructor(readonly status: number) {
    super(`Attachment download failed: ${status}`)
  }
}

export class StorageFullException extends AppException {
  constructor() {
    super(translate('dl.noSpace'))
  }
}
