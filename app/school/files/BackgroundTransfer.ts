import type {
  BackgroundDownload,
  BackgroundDownloads,
  DownloadListener,
} from '#/platform/background-downloads/BackgroundDownloads'
import {notifications} from '#/platform/notifications'
import type {DownloadPriority} from '#/school/files/DownloadQueue'
import {isPhoto, isVideo} from '#/school/files/fileNames'
import type {PartFile} from '#/school/files/PartFile'
import {withTimeLimit} from '#/session/withTimeLimit'
import {translate} from '#/shell/texts/translate'

const secondsToBegin = 30

/** The user asks for a file that waited for Wi-Fi. */
export class DownloadHurriedException extends Error {}

interface BackgroundTransferOptions {
  readonly fileId: string
  readonly mimeType: string
  readonly priority: DownloadPriority
  /** Whether files that were fetched ahead of time may only come by Wi-Fi. */
  readonly isWifiOnly: boolean
  readonly part: PartFile
}

/** The system's part in a download: it goes on when the program is out of sight, or closed. */
export class BackgroundTransfer {
  #priority: DownloadPriority
  #hurry = () => {}

  constructor(
    private readonly options: BackgroundTransferOptions,
    private readonly downloads: BackgroundDownloads,
  ) {
    this.#priority = options.priority
  }

  /** Whether the system has fetched a file that an earlier run of the program left to it. */
  rejoin(onProgress: DownloadListener): Promise<boolean> {
    return this.#unlessHurried(
      this.downloads.rejoin({id: this.#taskId, needsWifi: this.#needsWifi}, onProgress),
    )
  }

  async fetch(address: string, onProgress: DownloadListener): Promise<void> {
    const {part, mimeType} = this.options
    if (this.#priority === 'user') notifications.askPermission()
    const download: BackgroundDownload = {
      id: this.#taskId,
      address,
      // The system may begin again in the middle: no byte of another version may follow then.
      headers: {'Accept-Encoding': 'identity', ...(part.tag && {'If-Match': part.tag})},
      target: await part.address(),
      needsWifi: this.#needsWifi,
      notice:
        this.#priority === 'user'
          ? {title: attachmentKindLabel(mimeType), text: translate('dl.notif.running'), isShared: false}
          : {
              title: translate('dl.notif.savingTitle'),
              text: translate('dl.notif.savingBody'),
              isShared: true,
            },
    }
    let tellBegun = () => {}
    const whenBegun = new Promise<void>(resolve => {
      tellBegun = resolve
    })
    const work = this.downloads.fetch(download, (received, total) => {
      tellBegun()
      onProgress(received, total)
    })
    // Some phones put such downloads off for as long as they like.
    const begun = download.needsWifi ? work : withTimeLimit(secondsToBegin, whenBegun).then(() => work)
    await this.#unlessHurried(Promise.race([work, begun]))
  }

  /** The bytes so far stay in the part file, which is the program's own again. */
  async release(): Promise<void> {
    await this.downloads.release({id: this.#taskId, target: await this.options.part.address()})
  }

  /** The user waits for the file now: any connection will do. */
  hurry(): void {
    const waited = this.#needsWifi
    this.#priority = 'user'
    if (waited) this.#hurry()
  }

  get #taskId(): string {
    return `attachment-${this.options.fileId}`
  }

  get #needsWifi(): boolean {
    return this.#priority === 'auto' && this.options.isWifiOnly
  }

  #unlessHurried<Result>(work: Promise<Result>): Promise<Result> {
    const hurried = new Promise<never>((_, reject) => {
      this.#hurry = () => reject(new DownloadHurriedException())
    })
    return Promise.race([work, hurried])
  }
}

export function attachmentKindLabel(mimeType: string): string {
  if (isPhoto(mimeType)) return translate('attach.kind.photo')
  return translate(isVideo(mimeType) ? 'attach.kind.video' : 'attach.kind.file')
}
