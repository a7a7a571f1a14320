import {showAppSnackbar} from '#/components/floating/snackbar'
import {tellFailure} from '#/components/floating/tellFailure'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {picker} from '#/platform/picker'
import {canShow} from '#/platform/picture'
import {AttachmentUploadService, FileTooLargeException} from '#/school/files/AttachmentUploadService'
import {pickFor, takeLostPick} from '#/school/files/lostPick'
import {reportError} from '#/shell/crashReporting'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {StateHolder} from '#/state/StateHolder'

interface PictureUploadState {
  readonly isUploading: boolean
  /** The chosen picture, from the choice on; removed when it could not be sent. */
  readonly picked: LocalFile | undefined
}

/** Lets the user choose a picture and sends it, one at a time: a logo, a banner, an icon, a person's photo. */
export class PictureUploadCubit extends StateHolder<PictureUploadState> {
  constructor(private readonly uploads = service(AttachmentUploadService)) {
    super({isUploading: false, picked: undefined})
  }

  /** The picture's id on the server; none when the user has turned back, or its upload has failed. */
  async pickAndUpload(): Promise<string | undefined> {
    if (this.state.isUploading) return undefined
    const pick = () => picker.pickMedia({limit: 1, photosOnly: true})
    const [file] = await pickFor(service(Router).current!, pick).catch(() => [])
    return this.#upload(file)
  }

  /** The same for a picture that was chosen on this page when the phone ended the program. */
  async uploadLost(): Promise<string | undefined> {
    const lost = await takeLostPick(service(Router).current!).catch(() => undefined)
    return this.#upload(lost?.[0])
  }

  async #upload(file: LocalFile | undefined): Promise<string | undefined> {
    if (!file || this.isClosed) return undefined
    if (!(await canShow(file))) {
      showAppSnackbar(translate('This picture cannot be shown. Choose another.'), 'warning')
      return undefined
    }
    const upload = new AbortController()
    this.own(() => upload.abort())
    this.emit({isUploading: true, picked: file})
    try {
      return await this.uploads.uploadFile(file, {signal: upload.signal})
    } catch (error) {
      if (this.isClosed) return undefined
      this.forget()
      if (error instanceof FileTooLargeException) {
        showAppSnackbar(translate('File is larger than 2 MB'), 'error')
      } else {
        reportError(error, 'PictureUploadCubit', {operation: 'upload'})
        tellFailure(error)
      }
      return undefined
    } finally {
      this.emit({isUploading: false})
    }
  }

  forget(): void {
    this.emit({picked: undefined})
  }
}
