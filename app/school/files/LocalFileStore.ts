import {backgroundDownloads} from '#/platform/background-downloads'
import {backgroundWork} from '#/platform/background-work'
import {connectivity as deviceConnectivity} from '#/platform/connectivity'
import {openFolder} from '#/platform/file-folder'
import {type KeptFile, StorageException} from '#/platform/file-folder/FileFolder'
import {isFirstWindow} from '#/platform/first-window'
import {lifecycle} from '#/platform/lifecycle'
import {preferences} from '#/platform/preferences'
import {BackgroundTransfer} from '#/school/files/BackgroundTransfer'
import {type DownloadPriority, DownloadQueue, type DownloadTransfer} from '#/school/files/DownloadQueue'
import {
  AttachmentDownloadException,
  DownloadCancelledException,
  DownloadPausedException,
  StorageFullException,
} from '#/school/files/downloadFailures'
import {currentDownloadOrigin, type DownloadOrigin} from '#/school/files/downloadOrigin'
import {FileApiClient} from '#/school/files/FileApiClient'
import {mustForgetFiles} from '#/school/files/forgetFilesInBrowser'
import {
  addToLocalFileIndex,
  clearLocalFileIndex,
  describeSavedFile,
  keptFileName,
  localFileIndexKey,
  readLocalFileIndex,
  removeFromLocalFileIndex,
  type SavedAttachment,
} from '#/school/files/localFileIndex'
import {notifyOfDownload} from '#/school/files/notifyOfDownload'
import {PartFile} from '#/school/files/PartFile'
import {type DownloadProgress, ResumableTransfer} from '#/school/files/ResumableTransfer'
import {
  changeUnfinishedDownloads,
  readUnfinishedDownloads,
  type UnfinishedDownload,
} from '#/school/files/unfinishedDownloads'
import {VideoStillCache} from '#/school/files/VideoStillCache'
import {LogoutHooks} from '#/session/LogoutHooks'
import {SessionCubit} from '#/session/SessionCubit'
import type {SessionState} from '#/session/SessionState'
import {reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'
import {StateHolder} from '#/state/StateHolder'

/** Whether attachments are fetched ahead of time. */
type AttachmentSaveMode = 'auto' | 'wifiOnly' | 'ask'
type DownloadQuality = 'standard' | 'high'

/** A file of the server, as the record that it is attached to describes it. */
export interface DownloadRequest {
  readonly fileId: string
  readonly filename: string
  readonly mimeType: string
  readonly sizeBytes?: number | null | undefined
  readonly highSizeBytes?: number | null | undefined
  readonly durationMs?: number | null | undefined
}

interface LocalFiles {
  /** Whether it is known which files are here. */
  readonly status: 'opening' | 'open' | 'failure'
  /** By file id. */
  readonly files: ReadonlyMap<string, SavedAttachment>
  /** The downloads under way, by file id. */
  readonly downloads: ReadonlyMap<string, DownloadProgress>
  readonly saveMode: AttachmentSaveMode
  readonly downloadQuality: DownloadQuality
  readonly isOnWifi: boolean
}

export const allowsAutoDownload = ({saveMode, isOnWifi}: LocalFiles): boolean =>
  saveMode === 'auto' || (saveMode === 'wifiOnly' && isOnWifi)

/** The newest first. */
export const listSaved = (files: LocalFiles['files']): readonly SavedAttachment[] =>
  [...files.values()].sort((a, b) => b.savedAt - a.savedAt)

const saveModeKey = 'attachment_save_mode'
const qualityKey = 'attachment_download_quality'
const ownerKey = 'local_files_owner'

/** In milliseconds: by then another window has written down a file that it has just kept. */
const timeToDescribe = 60_000
const oldestPart = 7 * 24 * 60 * 60 * 1000
const mostPartBytes = 300 * 1024 * 1024

/**
 * The attachments on this device, and the only way to fetch one. An attachment that was opened once opens at once from
 * then on, also without a network.
 */
export class LocalFileStore extends StateHolder<LocalFiles> {
  readonly #queue = new DownloadQueue<SavedAttachment>({
    onWaiting: fileId => this.#showWaiting(fileId),
    onEnd: (fileId, error) => this.#endDownload(fileId, error),
  })
  /**
   * The files that this window has still to fetch. They also stand in the device's list of unfinished downloads, with
   * those of other windows: the next start goes on with downloads that the program's end breaks off.
   */
  readonly #unfinished = new Map<string, UnfinishedDownload>()
  #opening: Promise<void> | undefined
  /** The owner of these files; undefined while nobody is signed in. */
  #person: string | undefined

  constructor(
    private readonly api = service(FileApiClient),
    private readonly folder = openFolder('attachments'),
    private readonly connectivity = deviceConnectivity,
    private readonly store = preferences,
    private readonly background = backgroundDownloads,
    session = service(SessionCubit),
  ) {
    super({
      status: 'opening',
      files: new Map(),
      downloads: new Map(),
      saveMode: readSaveMode(store.get(saveModeKey), connectivity.isKindHidden),
      downloadQuality: store.get(qualityKey) === 'high' ? 'high' : 'standard',
      isOnWifi: connectivity.kind === 'wifi',
    })
    this.own(connectivity.listen(kind => this.#onConnectivity(kind === 'wifi')))
    service(LogoutHooks).add(() => {
      this.#endEverything()
      // `forgetFilesInBrowser` deletes the files also where this store was never used. Here they leave the list too.
      if (mustForgetFiles()) this.deleteAll().catch(error => this.#report('delete', error))
    })
    // Out of sight, a program is soon stopped.
    this.own(lifecycle.listen(isSeen => backgroundWork.request(!isSeen && this.#unfinished.size > 0)))
    this.own(session.listen(state => this.#admit(state)))
    this.own(
      store.listen(key => {
        if (key === localFileIndexKey) this.#followOtherWindow().catch(error => this.#report('follow', error))
      }),
    )
    this.#admit(session.state)
    this.init().catch(error => this.#report('init', error))
  }

  /** Resolves when the kept files are known. After a failure the next call tries again. */
  init(): Promise<void> {
    if (!this.#opening) {
      this.emit({status: 'opening'})
      this.#opening = this.#init()
      this.#opening.catch(() => {
        this.#opening = undefined
        this.emit({status: 'failure'})
      })
    }
    return this.#opening
  }

  /**
   * Goes on with the downloads that the program's end broke off, if the same person is signed in. Resolves when all
   * files have come that the user waits for.
   */
  async resume(): Promise<void> {
    await this.init()
    // An unfinished download may be under way in another window.
    if (!this.#person || !(await isFirstWindow())) return
    this.#forgetUnfinished(({request}) => this.localFile(request.fileId) !== undefined)
    const downloads = readUnfinishedDownloads(this.store).map(({request, priority, origin}) => {
      const file = this.download(request, priority, origin)
      return priority === 'user' ? file : undefined
    })
    await Promise.allSettled(downloads)
  }

  localFile(fileId: string): KeptFile | undefined {
    return this.state.files.get(fileId)?.file
  }

  /** The file on this device, as soon as it is there. */
  download(
    request: DownloadRequest,
    priority: DownloadPriority = 'user',
    origin = currentDownloadOrigin(),
  ): Promise<KeptFile> {
    const outcome = this.#download(request, priority, origin)
    // A download that nobody awaits may fail.
    outcome.catch(() => {})
    return outcome
  }

  async #download(
    request: DownloadRequest,
    priority: DownloadPriority,
    origin: DownloadOrigin | undefined,
  ): Promise<KeptFile> {
    const {fileId} = request
    // Files are named after their ids here: none may lead out of the folder.
    if (!/^[\w-]+$/.test(fileId)) throw new Error(`Not the id of a file: ${fileId}`)
    await this.init()
    const kept = this.localFile(fileId)
    if (kept) return kept

    // A file that nobody waits for is fetched out of sight only where the system does that.
    if (priority === 'user' || (this.background && !this.#unfinished.has(fileId))) {
      const download = {request, priority, origin}
      this.#unfinished.set(fileId, download)
      this.#changeUnfinished(all => [...all.filter(other => other.request.fileId !== fileId), download])
    }
    // A file whose first part has come in one quality goes on in the same.
    const isHigh = this.state.downloadQuality === 'high'
    try {
      return (await this.#queue.add(fileId, priority, now => this.#begin(request, isHigh, now))).file
    } catch (error) {
      throw error instanceof StorageException && error.isDeviceFull ? new StorageFullException() : error
    }
  }

  cancel(fileId: string): void {
    this.#queue.cancel(fileId)
  }

  /** Call it when a view that had files fetched ahead of time is left. Where the system fetches them, they go on. */
  pauseAutomaticFor(fileIds: readonly string[]): void {
    if (!this.background) this.#queue.pause(({id, priority}) => priority === 'auto' && fileIds.includes(id))
  }

  async remove(fileId: string): Promise<void> {
    const file = this.localFile(fileId)
    if (!file) return
    const files = new Map(this.state.files)
    files.delete(fileId)
    this.emit({files})
    this.#watchIndex(removeFromLocalFileIndex(fileId, this.store))
    await this.#deleteFile(file.name)
    await this.#deleteStills(stills => stills.forget(fileId))
  }

  /** Leaves files alone that are on their way. */
  async deleteAll(): Promise<void> {
    await this.init()
    this.emit({files: new Map()})
    this.#watchIndex(clearLocalFileIndex(this.store))
    for (const {name} of await this.folder.list()) {
      const fileId = fileIdIn(name)
      if (this.state.downloads.has(fileId)) continue
      await (name.endsWith('.part') ? this.#deletePart(fileId) : this.#deleteFile(name))
    }
    await this.#deleteStills(stills => stills.forgetAll())
  }

  setSaveMode(saveMode: AttachmentSaveMode): void {
    this.emit({saveMode})
    this.#write(saveModeKey, saveMode)
    if (saveMode === 'ask') this.#forgetUnfinished(({priority}) => priority === 'auto')
    if (allowsAutoDownload(this.state)) this.#resumeAutomatic()
    else this.#queue.pause(({priority}) => priority === 'auto')
  }

  /** Files that are here or on their way stay as they are. */
  setDownloadQuality(downloadQuality: DownloadQuality): void {
    this.emit({downloadQuality})
    this.#write(qualityKey, downloadQuality)
  }

  /** Deletes a user's files before another user of the device can see them. */
  #admit({user}: SessionState): void {
    const person = user?.account_id
    if (person === this.#person) return
    this.#person = person
    if (!person) return
    const owner = this.store.get(ownerKey)
    if (owner !== person) {
      this.#write(ownerKey, person)
      this.#endEverything()
      if (owner) this.deleteAll().catch(error => this.#report('delete', error))
    }
    this.resume().catch(error => this.#report('resume', error))
  }

  /** Ends all downloads: the user who waited for them has gone. */
  #endEverything(): void {
    const unfinished = readUnfinishedDownloads(this.store)
    this.#forgetUnfinished(() => true)
    this.#queue.pause(() => true)
    // The system may also work on downloads that have not had their turn here.
    for (const {request, priority} of unfinished) {
      const release = this.#systemTransfer(request, priority)?.release()
      release?.catch(error => this.#report('release', error))
    }
  }

  #forgetUnfinished(isMeant: (download: UnfinishedDownload) => boolean): void {
    for (const [fileId, download] of this.#unfinished) if (isMeant(download)) this.#unfinished.delete(fileId)
    this.#changeUnfinished(all => all.filter(download => !isMeant(download)))
  }

  async #init(): Promise<void> {
    const present = await this.folder.list()
    const index = readLocalFileIndex(this.store)
    const unfinished = readUnfinishedDownloads(this.store)
    const files = new Map<string, SavedAttachment>()
    const parts: KeptFile[] = []
    for (const file of present) {
      const fileId = fileIdIn(file.name)
      if (file.name.endsWith('.part')) parts.push(file)
      // Without an index nobody knows what may go, so everything stays.
      else if (!index || index.has(fileId)) {
        files.set(fileId, describeSavedFile(fileId, file, index?.get(fileId)))
      } else if (file.changedAt < Date.now() - timeToDescribe) await this.#deleteFile(file.name)
    }
    let partBytes = 0
    for (const {name, size, changedAt} of parts.sort((a, b) => b.changedAt - a.changedAt)) {
      const fileId = fileIdIn(name)
      const isWanted = unfinished.some(({request}) => request.fileId === fileId)
      const isStale = changedAt < Date.now() - oldestPart || partBytes + size > mostPartBytes
      if (files.has(fileId) || (isStale && !isWanted)) await this.#deletePart(fileId)
      else partBytes += size
    }
    this.emit({status: 'open', files})
    if (!index) this.#watchIndex(addToLocalFileIndex(files.values(), this.store))
  }

  /** Takes over the files that another window of the program has kept or deleted. */
  async #followOtherWindow(): Promise<void> {
    await this.init()
    const index = readLocalFileIndex(this.store) ?? new Map()
    const files = new Map([...this.state.files].filter(([fileId]) => index.has(fileId)))
    this.emit({files})
    for (const [fileId, entry] of index) {
      const file = files.has(fileId) ? undefined : await this.folder.find(keptFileName(fileId, entry))
      if (file) this.#show(describeSavedFile(fileId, file, entry))
    }
  }

  #show(saved: SavedAttachment): void {
    this.emit({files: new Map(this.state.files).set(saved.fileId, saved)})
  }

  #begin(
    request: DownloadRequest,
    isHigh: boolean,
    priority: DownloadPriority,
  ): DownloadTransfer<SavedAttachment> {
    const {fileId, filename, mimeType, sizeBytes, highSizeBytes, durationMs} = request
    const part = new PartFile(this.folder, fileId, this.store)
    let isAwaited = priority === 'user'
    const transfer = new ResumableTransfer(
      {
        part,
        findAddress: signal => this.api.fetchDownloadUrl(fileId, {high: isHigh, signal}),
        expectedSize: (isHigh && highSizeBytes) || sizeBytes || undefined,
        onProgress: progress => this.#setProgress(fileId, progress),
        isAllowed: () => isAwaited || allowsAutoDownload(this.state),
        background: this.#systemTransfer(request, priority),
      },
      this.connectivity,
    )
    const run = async () => {
      await transfer.run()
      const file = await part.complete(keptFileName(fileId, request))
      const details = {filename, mimeType, high: isHigh, durationMs: durationMs ?? undefined}
      const saved = {fileId, ...details, savedAt: Date.now(), file}
      this.#show(saved)
      this.#watchIndex(addToLocalFileIndex([saved], this.store))
      return saved
    }
    return {
      run,
      pause: () => transfer.pause(),
      cancel: () => transfer.cancel(),
      hurry: () => {
        isAwaited = true
        transfer.hurry()
      },
      get isWithSystem() {
        return transfer.isWithSystem
      },
    }
  }

  #systemTransfer({fileId, mimeType}: DownloadRequest, priority: DownloadPriority) {
    const part = new PartFile(this.folder, fileId, this.store)
    const isWifiOnly = this.state.saveMode === 'wifiOnly'
    return (
      this.background &&
      new BackgroundTransfer({fileId, mimeType, priority, isWifiOnly, part}, this.background)
    )
  }

  #showWaiting(fileId: string): void {
    const {received = 0, total} = this.state.downloads.get(fileId) ?? {}
    this.#setProgress(fileId, {phase: 'queued', received, total})
  }

  #setProgress(fileId: string, progress: DownloadProgress): void {
    this.emit({downloads: new Map(this.state.downloads).set(fileId, progress)})
  }

  #endDownload(fileId: string, error: unknown): void {
    const downloads = new Map(this.state.downloads)
    downloads.delete(fileId)
    this.emit({downloads})
    const download = this.#unfinished.get(fileId)
    // Without a connection that it may use, the download waits, and is not forgotten.
    const isWaiting = download?.priority === 'auto' && error instanceof DownloadPausedException
    if (download && !isWaiting) {
      this.#forgetUnfinished(({request}) => request.fileId === fileId)
      this.#tellOfEnd(download, error)
    }
    if (isFinal(error)) void this.#deletePart(fileId)
  }

  /** Tells somebody who looks elsewhere. Files that were fetched ahead of time get one message, when all are there. */
  #tellOfEnd(download: UnfinishedDownload, error: unknown): void {
    if (lifecycle.isInForeground || error instanceof DownloadCancelledException) return
    const goesOn = [...this.#unfinished.values()].some(({priority}) => priority === 'auto')
    if (download.priority === 'user' || !goesOn) notifyOfDownload(download, error !== undefined)
  }

  #onConnectivity(isOnWifi: boolean): void {
    if (isOnWifi === this.state.isOnWifi) return
    this.emit({isOnWifi})
    if (allowsAutoDownload(this.state)) this.#resumeAutomatic()
    else this.#queue.pause(({priority, transfer}) => priority === 'auto' && !transfer?.isWithSystem)
  }

  #resumeAutomatic(): void {
    for (const [fileId, {request, priority, origin}] of this.#unfinished) {
      if (!this.state.downloads.has(fileId)) void this.download(request, priority, origin)
    }
  }

  #watchIndex(writing: Promise<void>): void {
    writing.catch(error => this.#report('saveIndex', error))
  }

  #deletePart(fileId: string): Promise<void> {
    return new PartFile(this.folder, fileId, this.store)
      .remove()
      .catch(error => this.#report('delete', error))
  }

  #deleteFile(name: string): Promise<void> {
    return this.folder.remove(name).catch(error => this.#report('delete', error))
  }

  #deleteStills(forget: (stills: VideoStillCache) => Promise<void>): Promise<void> {
    return forget(service(VideoStillCache)).catch(error => this.#report('delete', error))
  }

  #changeUnfinished(change: Parameters<typeof changeUnfinishedDownloads>[0]): void {
    const written = changeUnfinishedDownloads(change, this.store)
    written.catch(error => this.#report('saveUnfinished', error))
  }

  #write(key: string, text: string): void {
    this.store.set(key, text).catch(error => this.#report(key, error))
  }

  #report(operation: string, error: unknown): void {
    reportError(error, 'LocalFileStore', {operation})
  }
}

const fileIdIn = (name: string) => name.replace(/\.\w+$/, '')

/** Whether the bytes so far are of no more use. */
const isFinal = (error: unknown) =>
  !(error instanceof DownloadPausedException) &&
  (error instanceof DownloadCancelledException ||
    error instanceof AttachmentDownloadException ||
    error instanceof StorageException)

function readSaveMode(stored: string | undefined, isWifiHidden = false): AttachmentSaveMode {
  // A device that never tells Wi-Fi from mobile data asks instead of waiting for Wi-Fi.
  if (isWifiHidden) return stored === undefined || stored === 'auto' ? 'auto' : 'ask'
  // Earlier versions also had "never".
  if (stored === 'ask' || stored === 'never') return 'ask'
  return stored === 'auto' ? 'auto' : 'wifiOnly'
}
