import {temporaryFiles} from '#/platform/local-files'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {
  type ConfirmOptions,
  FileApiClient,
  isSuccess,
  retryFileRequest,
  type UploadCopies,
} from '#/school/files/FileApiClient'
import {isMedia, isPhoto, mimeTypeForFileName, replaceFileExtension} from '#/school/files/fileNames'
import {ImageCopies, type UploadCopy} from '#/school/files/ImageCopies'
import {MiB, type PhotoQuality, photoPresets, type SchoolsPhotoQuality} from '#/school/files/mediaQualities'
import {sendUnlessStalled} from '#/school/files/sendUnlessStalled'
import {withoutPlace} from '#/school/files/withoutPlace'
import {sendWhenOnline} from '#/session/sendWhenOnline'
import {reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'

/** The most bytes that a video may have, and a document or a photo as it was taken. */
export const videoLimit = 100 * MiB
export const documentLimit = 20 * MiB

/** A high copy is only worth sending when it is so much larger than the standard one. */
const worthwhile = 1.3

export class FileTooLargeException extends Error {
  constructor(readonly sizeBytes: number) {
    super(`FileTooLargeException(sizeBytes: ${sizeBytes})`)
  }
}

interface Transfer {
  readonly onProgress?: ((sent: number, total: number) => void) | undefined
  /** Ends the upload. */
  readonly signal?: AbortSignal | undefined
}

interface UploadOptions extends Transfer {
  /** The most bytes to send; a larger photo is made smaller. */
  readonly limit?: number
  readonly photoQuality?: PhotoQuality
  readonly copies?: UploadCopies
  readonly durationMs?: number | undefined
}

interface PreparedVideo extends Transfer {
  readonly name: string
  readonly durationMs: number | undefined
  readonly standard: LocalFile
  /** Still being made while the standard copy is sent. */
  readonly high: Promise<LocalFile | undefined>
  readonly estimatedHighSize: number
  readonly pickedSize: number
}

/** Turns files of the device into files of the school: each method answers the id under which the server has it. */
export class AttachmentUploadService {
  constructor(private readonly api = service(FileApiClient)) {
    temporaryFiles.purge()
  }

  async uploadFile(file: LocalFile, options: UploadOptions = {}): Promise<string> {
    const {limit = 2 * MiB, photoQuality, copies, durationMs, ...transfer} = options
    const mimeType = mimeTypeForFileName(file.name)
    const send = (copy: UploadCopy, name = file.name) =>
      this.#uploadCopies(name, {standard: copy, copies, durationMs, ...transfer})

    if (!isPhoto(mimeType)) {
      if (file.size > limit) throw new FileTooLargeException(file.size)
      return send({file, mimeType})
    }
    const isStill = mimeType !== 'image/gif' && mimeType !== 'image/webp'
    const preset = isStill && photoQuality !== 'ORIGINAL' ? photoQuality : undefined
    const most = photoQuality ? photoPresets[preset ?? 'ORIGINAL'].limit : limit
    const images = new ImageCopies({file, mimeType})
    try {
      const isSmall = file.size <= most
      const smaller = preset
        ? await images.compressToPreset(preset)
        : isSmall
          ? undefined
          : await images.compressToLimit(most)
      if (!smaller && !isSmall) throw new FileTooLargeException(file.size)
      const copy = smaller ?? (await images.stripped()) ?? {file, mimeType}
      return await send(copy, copy.mimeType === mimeType ? file.name : replaceFileExtension(file.name, 'jpg'))
    } finally {
      images.release()
    }
  }

  /** Uploads a photo for everybody to see: a standard copy, and a high one where that shows more. */
  async uploadPreparedPhoto(
    file: LocalFile,
    {photoQuality, ...transfer}: Transfer & {readonly photoQuality: SchoolsPhotoQuality},
  ): Promise<string> {
    const mimeType = mimeTypeForFileName(file.name)
    if (mimeType === 'image/gif' || mimeType === 'image/webp') {
      return this.uploadFile(file, {photoQuality: 'ORIGINAL', copies: 'PREPARED', ...transfer})
    }
    const images = new ImageCopies({file, mimeType})
    try {
      const stripped = await images.stripped()
      const smallest = await images.compressToPreset('STANDARD')
      if (!smallest) {
        const standard = stripped ?? {file, mimeType}
        if (standard.file.size > documentLimit) throw new FileTooLargeException(standard.file.size)
        return await this.#uploadCopies(file.name, {standard, ...transfer})
      }
      const isSmaller = smallest.file.size < file.size
      if (!isSmaller && stripped) {
        return await this.#uploadCopies(file.name, {standard: stripped, copies: 'PREPARED', ...transfer})
      }
      const belowPicked = file.size - 1
      const standard = isSmaller
        ? smallest
        : ((await images.compressToPreset('STANDARD', belowPicked)) ?? smallest)
      const untouched = stripped && stripped.file.size <= documentLimit ? stripped : undefined
      const recompressed = photoQuality === 'HIGH' ? await images.compressToPreset('HIGH') : undefined
      const high =
        photoQuality === 'HIGH' && (!recompressed || recompressed.file.size <= belowPicked)
          ? recompressed
          : (untouched ?? (await images.compressToPreset('HIGH', belowPicked)))
      const extension = standard.mimeType === 'image/png' ? 'png' : 'jpg'
      return await this.#uploadCopies(replaceFileExtension(file.name, extension), {
        standard,
        high: high && high.file.size >= standard.file.size * worthwhile ? high : undefined,
        copies: 'PREPARED',
        ...transfer,
      })
    } finally {
      images.release()
    }
  }

  async uploadPreparedVideo({standard, onProgress, signal, ...video}: PreparedVideo): Promise<string> {
    const mimeType = 'video/mp4'
    const {size} = standard
    if (size > videoLimit) throw new FileTooLargeException(size)
    const address = await this.api.requestUploadUrl(
      {
        filename: replaceFileExtension(video.name, 'mp4'),
        mime_type: mimeType,
        size_bytes: size,
        // The high copy's size is not known yet.
        high: {mime_type: mimeType, size_bytes: Math.min(Math.max(video.pickedSize, 1), videoLimit)},
        copies: 'PREPARED',
        duration_ms: video.durationMs,
      },
      signal,
    )
    await putToStorage(address.upload_url, {file: standard, mimeType}, signal, sent =>
      onProgress?.(sent, size + video.estimatedHighSize),
    )
    const high = await video.high
    const isWorthwhile = high && high.size <= videoLimit && high.size >= size * worthwhile
    if (isWorthwhile && address.high_upload_url) {
      await putToStorage(address.high_upload_url, {file: high, mimeType}, signal, sent =>
        onProgress?.(size + sent, size + high.size),
      )
      await this.#confirm(address.file_id, {signal})
    } else {
      await this.#confirm(address.file_id, {skipHigh: true, signal})
    }
    return address.file_id
  }

  async #uploadCopies(
    filename: string,
    {standard, high, copies, durationMs, onProgress, signal}: CopiesToSend,
  ): Promise<string> {
    const address = await this.api.requestUploadUrl(
      {filename, ...detailsOf(standard), high: high && detailsOf(high), copies, duration_ms: durationMs},
      signal,
    )
    const {size} = standard.file
    const total = size + (high?.file.size ?? 0)
    await putToStorage(address.upload_url, standard, signal, sent => onProgress?.(sent, total))
    if (high) {
      if (!address.high_upload_url) throw new Error('The server gave no upload link for the high copy')
      await putToStorage(address.high_upload_url, high, signal, sent => onProgress?.(size + sent, total))
    }
    await this.#confirm(address.file_id, {signal})
    return address.file_id
  }

  /** All bytes have arrived: they need not go out again because the network failed just then. */
  #confirm(fileId: string, options: ConfirmOptions): Promise<void> {
    return sendWhenOnline(() => this.api.confirmUpload(fileId, options), {
      isMade: async () => false,
      isWanted: () => !options.signal?.aborted,
      onWait: () => {},
    })
  }
}

interface CopiesToSend extends Transfer {
  readonly standard: UploadCopy
  readonly high?: UploadCopy | undefined
  readonly copies?: UploadCopies | undefined
  readonly durationMs?: number | undefined
}

const detailsOf = ({file, mimeType}: UploadCopy) => ({mime_type: mimeType, size_bytes: file.size})

async function putToStorage(
  address: string,
  {file, mimeType}: UploadCopy,
  signal: AbortSignal | undefined,
  onProgress: (sent: number) => void,
): Promise<void> {
  const clean = isMedia(mimeType) ? await withoutPlace(file).catch(error => sendAsItIs(file, error)) : file
  const {status, body} = await retryFileRequest(
    () => sendUnlessStalled({address, file: clean, mimeType, onProgress}, signal),
    signal,
  )
  if (isSuccess(status)) return
  throw new Error(`Failed to upload file to storage: ${status}${storageErrorSuffix(body)}`)
}

/** A damaged video may still play. */
function sendAsItIs(file: LocalFile, error: unknown): LocalFile {
  reportError(error, 'AttachmentUploadService', {operation: 'withoutPlace'})
  return file
}

/** The storage answers in XML; its code says the most. */
function storageErrorSuffix(body: string): string {
  const text = (body.match(/<Code>([^<]+)<\/Code>/)?.[1] ?? body).replace(/\s+/g, ' ').trim()
  return text && ` (${text.slice(0, 120)})`
}
