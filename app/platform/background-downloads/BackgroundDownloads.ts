/** One file that the system fetches by itself, also while the program is closed. */
export interface BackgroundDownload {
  readonly id: string
  readonly address: string
  /** Sent with each request: the system may have to ask more than once. */
  readonly headers: {readonly [name: string]: string}
  /** The address of the program's own file that takes the bytes, in place of those that it holds. */
  readonly target: string
  /** The download waits while there is only a connection that costs money. */
  readonly needsWifi: boolean
  readonly notice: DownloadNotice
}

/** The notification that the device shows while the bytes come. */
export interface DownloadNotice {
  readonly title: string
  readonly text: string
  /** One notice for all downloads that have this set; the others have one each, which tells how far they are. */
  readonly isShared: boolean
}

export type DownloadListener = (received: number, total: number) => void

export interface BackgroundDownloads {
  /** Resolves when the system has fetched the file; rejects when it has given up. */
  fetch(download: BackgroundDownload, onProgress: DownloadListener): Promise<void>
  /**
   * Waits for a download that an earlier run of the program has left to the system. Resolves with false when the system
   * no longer works on it and has not finished it either, or waits for a better connection than is needed now.
   */
  rejoin(
    download: Pick<BackgroundDownload, 'id' | 'needsWifi'>,
    onProgress: DownloadListener,
  ): Promise<boolean>
  /** The system stops and forgets the download. The bytes that have come stay in the target. */
  release(download: Pick<BackgroundDownload, 'id' | 'target'>): Promise<void>
}
