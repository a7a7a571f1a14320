import {serverErrorText, showAppSnackbar} from '#/components/floating/snackbar'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {picker} from '#/platform/picker'
import {AttachmentUploadService, FileTooLargeException} from '#/school/files/AttachmentUploadService'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {StateHolder} from '#/state/StateHolder'

const spreadsheets = {
  extensions: ['.xlsx', '.csv'],
  mimeTypes: [
    'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
    'text/csv',
    'text/comma-separated-values',
  ],
}

const largestFile = 10_485_760

interface StudentImportFileState {
  /** The name of the file that is being sent or has been. */
  readonly name: string | undefined
  /** The part of it that has been sent, from 0 to 1; undefined while none is on its way. */
  readonly share: number | undefined
  /** The file's id on the server. */
  readonly fileId: string | undefined
}

/** The spreadsheet with the new students: picked on the device, and sent at once. */
export class StudentImportFileCubit extends StateHolder<StudentImportFileState> {
  constructor(private readonly uploads = service(AttachmentUploadService)) {
    super({name: undefined, share: undefined, fileId: undefined})
  }

  async pickAndUpload(): Promise<void> {
    if (this.state.share !== undefined) return
    const file = await picker.pickDocument(spreadsheets).catch(() => undefined)
    if (!file || this.isClosed) return
    const before = this.state
    if (!spreadsheets.extensions.some(end => file.name.toLowerCase().endsWith(end))) {
      return showAppSnackbar(translate('import.noOldExcel'), 'error')
    }
    const upload = new AbortController()
    this.own(() => upload.abort())
    this.emit({name: file.name, share: 0, fileId: undefined})
    try {
      const fileId = await this.#send(file, upload.signal)
      this.emit({share: undefined, fileId})
    } catch (error) {
      if (this.isClosed) return
      // The file from before is still on the server.
      this.emit(before)
      if (error instanceof FileTooLargeException)
        showAppSnackbar(translate('The file is larger than 10 MB'), 'error')
      else showAppSnackbar(serverErrorText(userFacingErrorText(error)), 'error')
    }
  }

  #send(file: LocalFile, signal: AbortSignal): Promise<string> {
    const onProgress = (sent: number, total: number) => this.emit({share: sent / total})
    return this.uploads.uploadFile(file, {limit: largestFile, signal, onProgress})
  }
}
