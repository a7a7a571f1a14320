import {showAppSnackbar, showServerErrorSnackbar} from '#/components/floating/snackbar'
import {AttachmentUploadService, FileTooLargeException} from '#/features/files/AttachmentUploadService'
import {picker} from '#/platform/picker'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {StateHolder} from '#/state/StateHolder'

/** Lets the user choose a picture and sends it, one at a time: a logo, a banner, an icon. */
export class PictureUploadCubit extends StateHolder<{readonly isUploading: boolean}> {
  constructor(private readonly uploads = service(AttachmentUploadService)) {
    super({isUploading: false})
  }

  /** The picture's id on the server; none when the user has turned back or has been told what went wrong. */
  async pickAndUpload(): Promise<string | undefined> {
    if (this.state.isUploading) return undefined
    const [file] = await picker.pickMedia({limit: 1, photosOnly: true}).catch(() => [])
    if (!file || this.isClosed) return undefined
    const upload = new AbortController()
    this.own(() => upload.abort())
    this.emit({isUploading: true})
    try {
      return await this.uploads.uploadFile(file, {signal: upload.signal})
    } catch (error) {
      if (this.isClosed) return undefined
      if (error instanceof FileTooLargeException) {
        showAppSnackbar(translate('File is larger than 2 MB'), 'error')
      } else {
        showServerErrorSnackbar(userFacingErrorText(error))
      }
      return undefined
    } finally {
      this.emit({isUploading: false})
    }
  }
}
