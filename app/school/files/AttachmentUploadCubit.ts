import {connectivity} from '#/platform/connectivity'
import {keepAwakeHolders} from '#/platform/keep-awake'
import {temporaryFiles} from '#/platform/local-files'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {
  AttachmentUploadService,
  documentLimit,
  FileTooLargeException,
  videoLimit,
} from '#/school/files/AttachmentUploadService'
import {DeviceVideoCompressor} from '#/school/files/DeviceVideoCompressor'
import {UnsupportedFileTypeException} from '#/school/files/FileApiClient'
import {isMedia, isPhoto, isVideo, mimeTypeForFileName} from '#/school/files/fileNames'
import {
  type SchoolsPhotoQuality,
  type SchoolsVideoQuality,
  soundBitRate,
  type VideoQuality,
  videoPresets,
} from '#/school/files/mediaQualities'
import {reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'
import type {TextKey} from '#/shell/texts/Texts'
import {StateHolder} from '#/state/StateHolder'

type AttachmentDraftStatus = 'queued' | 'compressing' | 'uploading' | 'done' | 'failed'

/** How the files of one pick are sent. */
interface SendingManner {
  /** Photos and videos shall also appear in the school's gallery. */
  readonly inGallery: boolean
  /** Photos are sent as they were taken. */
  readonly asDocument: boolean
  readonly photoQuality: SchoolsPhotoQuality
  readonly videoQuality: SchoolsVideoQuality
}

/** One file of a message that is being written. */
export interface AttachmentDraft extends SendingManner {
  readonly key: number
  readonly name: string
  readonly mimeType: string
  /** Undefined for a file that the message already had, and for one that was lost. */
  readonly file: LocalFile | undefined
  readonly status: AttachmentDraftStatus
  /** The server's id of the file, once it is uploaded. */
  readonly fileId: string | undefined
  /** Why the upload failed; both are false for any other reason. */
  readonly tooLarge: boolean
  readonly unsupportedType: boolean
  /** From 0 to 1, while it is known. */
  readonly progress: number | undefined
}

interface AttachmentUploadState {
  readonly drafts: readonly AttachmentDraft[]
}

export interface ExistingAttachment {
  /** Undefined when the file is lost. */
  readonly fileId?: string | undefined
  readonly name: string
  readonly mimeType: string
  readonly inGallery: boolean
}

/** Whether the program ended before the file was uploaded: its user adds it again, or goes on without it. */
export const isLost = ({status, file}: AttachmentDraft): boolean => status === 'failed' && !file
export const isDraftBusy = ({status}: AttachmentDraft): boolean => status !== 'done' && status !== 'failed'
export const isBusy = ({drafts}: AttachmentUploadState): boolean => drafts.some(isDraftBusy)

/** Why a message with these files does not go out yet. */
export function hindranceOf(state: AttachmentUploadState): TextKey | undefined {
  if (isBusy(state)) return 'notif.attach.busy'
  return state.drafts.some(({status}) => status === 'failed') ? 'attach.failed' : undefined
}

/** The ids of the files that go with the message. */
export const uploadedFileIds = ({drafts}: AttachmentUploadState): readonly string[] =>
  drafts.flatMap(({fileId}) => fileId ?? [])

/** What is kept of the files in case the program ends, for `seedExisting` to show them again. */
export const keptFiles = ({drafts}: AttachmentUploadState): readonly ExistingAttachment[] =>
  drafts.map(({fileId, name, mimeType, inGallery}) => ({fileId, name, mimeType, inGallery}))

export const galleryFileIds = ({drafts}: AttachmentUploadState): readonly string[] =>
  uploadedFileIds({drafts: drafts.filter(draft => draft.inGallery)})

/** The files of one message: sent one after another from the moment they are picked, while the user writes on. */
export class AttachmentUploadCubit extends StateHolder<AttachmentUploadState> {
  #nextKey = 0
  #sending: {readonly key: number; readonly abort: AbortController} | undefined
  #isPaused = false

  constructor(
    readonly maximum = 25,
    private readonly uploads = service(AttachmentUploadService),
    private readonly videos = service(DeviceVideoCompressor),
  ) {
    super({drafts: []})
    this.own(() => {
      this.#sending?.abort.abort()
      keepAwakeHolders.release(this)
    })
  }

  /** How many files can still be added. */
  get room(): number {
    return this.maximum - this.state.drafts.filter(draft => !isLost(draft)).length
  }

  /**
   * Takes as many files as there is room for, and answers how many that were. A file takes the place of a lost one with
   * its name.
   */
  addFiles(files: readonly LocalFile[], manner: SendingManner): number {
    const taken = files.slice(0, Math.max(this.room, 0))
    if (taken.length === 0) return 0
    const drafts = [...this.state.drafts]
    for (const file of taken) {
      const place = drafts.findIndex(draft => isLost(draft) && draft.name === file.name)
      const {inGallery} = drafts[place] ?? manner
      const added = this.#newDraft({...manner, inGallery, name: file.name, file, status: 'queued'})
      if (place < 0) drafts.push(added)
      else drafts[place] = added
    }
    this.#show(drafts)
    this.#pumpQueue()
    return taken.length
  }

  /** For a message that is edited or gone on with: shows the files that it already had. */
  seedExisting(attachments: readonly ExistingAttachment[]): void {
    const manner = {asDocument: false, photoQuality: 'HIGH', videoQuality: 'MEDIUM_720P'} as const
    this.#show(
      attachments.map(attachment =>
        this.#newDraft({...manner, ...attachment, status: attachment.fileId ? 'done' : 'failed'}),
      ),
    )
  }

  retry(key: number): void {
    const draft = this.state.drafts.find(other => other.key === key)
    if (draft?.status !== 'failed' || !draft.file || draft.unsupportedType) return
    this.#replaceDraft(key, {status: 'queued', tooLarge: false, progress: undefined})
    this.#pumpQueue()
  }

  remove(key: number): void {
    if (this.#sending?.key === key) this.#sending.abort.abort()
    this.#show(this.state.drafts.filter(draft => draft.key !== key))
  }

  /** Begins the next message. */
  clear(): void {
    this.#sending?.abort.abort()
    this.#show([])
  }

  /** Takes back the files of a message that could not be sent. */
  putBack(drafts: readonly AttachmentDraft[]): void {
    this.#show([...drafts, ...this.state.drafts])
  }

  /** The message is out of sight: its uploads stop, and begin again at `resume`. */
  pause(): void {
    this.#isPaused = true
    this.#sending?.abort.abort()
    this.#show(this.state.drafts)
  }

  resume(): void {
    this.#isPaused = false
    this.#show(this.state.drafts)
    this.#pumpQueue()
  }

  setInGallery(key: number, inGallery: boolean): void {
    this.#show(
      this.state.drafts.map(draft =>
        draft.key === key && isMedia(draft.mimeType) ? {...draft, inGallery} : draft,
      ),
    )
  }

  setAllInGallery(inGallery: boolean): void {
    this.#show(this.state.drafts.map(draft => (isMedia(draft.mimeType) ? {...draft, inGallery} : draft)))
  }

  #newDraft(given: Partial<AttachmentDraft> & SendingManner & Pick<AttachmentDraft, 'name' | 'status'>) {
    const mimeType = given.mimeType ?? mimeTypeForFileName(given.name)
    return {
      key: this.#nextKey++,
      file: undefined,
      fileId: undefined,
      tooLarge: false,
      unsupportedType: false,
      progress: undefined,
      ...given,
      mimeType,
      inGallery: given.inGallery && isMedia(mimeType),
    }
  }

  #show(drafts: readonly AttachmentDraft[]): void {
    if (this.isClosed) return
    this.emit({drafts})
    if (isBusy(this.state) && !this.#isPaused) keepAwakeHolders.acquire(this)
    else keepAwakeHolders.release(this)
  }

  /** Does nothing for a draft that has been removed. */
  #replaceDraft(key: number, change: Partial<AttachmentDraft>): void {
    this.#show(this.state.drafts.map(draft => (draft.key === key ? {...draft, ...change} : draft)))
  }

  async #pumpQueue(): Promise<void> {
    if (this.#sending || this.#isPaused) return
    const draft = this.isClosed ? undefined : this.state.drafts.find(({status}) => status === 'queued')
    if (!draft) return
    const abort = new AbortController()
    this.#sending = {key: draft.key, abort}
    try {
      const fileId = await this.#uploadDraft(draft, abort.signal)
      this.#replaceDraft(draft.key, {status: 'done', fileId, progress: undefined})
    } catch (error) {
      // The upload was stopped, but the file was not removed: it is uploaded again.
      if (abort.signal.aborted) this.#replaceDraft(draft.key, {status: 'queued', progress: undefined})
      else this.#fail(draft.key, error)
    }
    this.#sending = undefined
    this.#pumpQueue()
  }

  #fail(key: number, error: unknown): void {
    const tooLarge = error instanceof FileTooLargeException
    const unsupportedType = error instanceof UnsupportedFileTypeException
    if (!tooLarge) reportError(error, 'AttachmentUploadCubit', {operation: 'upload'})
    this.#replaceDraft(key, {status: 'failed', tooLarge, unsupportedType, progress: undefined})
    if (!tooLarge) this.#retryOnceOnline(key)
  }

  /** Somebody who writes on need not watch for the network. */
  #retryOnceOnline(key: number): void {
    const forget = connectivity.listen(kind => {
      if (kind === 'none') return
      forget()
      this.retry(key)
    })
    this.own(forget)
  }

  #uploadDraft(draft: AttachmentDraft, signal: AbortSignal): Promise<string> {
    const file = draft.file!
    if (isVideo(draft.mimeType)) return this.#compressAndUploadVideo(draft, file, signal)
    this.#replaceDraft(draft.key, {status: 'uploading'})
    const onProgress = this.#percentOf(draft.key)
    const transfer = {signal, onProgress: inShares(onProgress)}
    if (!isPhoto(draft.mimeType)) return this.uploads.uploadFile(file, {limit: documentLimit, ...transfer})
    return draft.asDocument
      ? this.uploads.uploadFile(file, {photoQuality: 'ORIGINAL', copies: 'DOCUMENT', ...transfer})
      : this.uploads.uploadPreparedPhoto(file, {photoQuality: draft.photoQuality, ...transfer})
  }

  /** The standard copy is made first; the high one while the first is being sent. */
  async #compressAndUploadVideo(
    draft: AttachmentDraft,
    file: LocalFile,
    signal: AbortSignal,
  ): Promise<string> {
    const done = {standard: 0, high: 0, upload: 0}
    const onProgress = this.#percentOf(draft.key)
    const advance = (part: keyof typeof done) => (share: number) => {
      // A part that starts again does not move the bar back.
      done[part] = Math.max(done[part], share)
      onProgress(done.standard * 0.15 + done.high * 0.15 + done.upload * 0.7)
    }
    const transfer = {signal, onProgress: inShares(advance('upload'))}

    this.#replaceDraft(draft.key, {status: 'compressing', progress: 0})
    const durationMs = await this.videos.durationMs(file)
    const standard = await this.videos.compress(file, 'LOW_480P', {signal, onProgress: advance('standard')})
    advance('standard')(1)
    this.#replaceDraft(draft.key, {status: 'uploading'})
    if (!standard) {
      advance('high')(1)
      return this.uploads.uploadFile(file, {limit: videoLimit, durationMs, ...transfer})
    }
    const ended = new AbortController()
    const stop = () => ended.abort()
    signal.addEventListener('abort', stop)
    const high = this.videos.compress(file, draft.videoQuality, {
      signal: ended.signal,
      onProgress: advance('high'),
    })
    high.then(() => advance('high')(1))
    try {
      return await this.uploads.uploadPreparedVideo({
        ...transfer,
        name: draft.name,
        durationMs,
        standard,
        high,
        estimatedHighSize: Math.round(
          (standard.size * bitRateOf(draft.videoQuality)) / bitRateOf('LOW_480P'),
        ),
        pickedSize: file.size,
      })
    } finally {
      signal.removeEventListener('abort', stop)
      stop()
      temporaryFiles.remove(standard)
      const left = await high
      if (left) temporaryFiles.remove(left)
    }
  }

  /** Shows how far a draft's upload has come, once for each hundredth. */
  #percentOf(key: number): (share: number) => void {
    let last: number | undefined
    return share => {
      const percent = Math.floor(Math.min(Math.max(share, 0), 1) * 100 + 1e-9)
      if (percent === last) return
      last = percent
      this.#replaceDraft(key, {progress: percent / 100})
    }
  }
}

const bitRateOf = (quality: VideoQuality) => videoPresets[quality].bitRate + soundBitRate

const inShares = (tell: (share: number) => void) => (sent: number, total: number) => {
  if (total > 0) tell(sent / total)
}
