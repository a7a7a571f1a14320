import {preferences} from '#/platform/preferences'
import type {DownloadPriority} from '#/school/files/DownloadQueue'
import type {DownloadOrigin} from '#/school/files/downloadOrigin'
import type {DownloadRequest} from '#/school/files/LocalFileStore'

const key = 'unfinished_downloads'

export interface UnfinishedDownload {
  readonly request: DownloadRequest
  readonly priority: DownloadPriority
  readonly origin?: DownloadOrigin | undefined
}

/** The downloads that the program's end broke off, and that shall go on. */
export function readUnfinishedDownloads(store = preferences): readonly UnfinishedDownload[] {
  try {
    const downloads: UnfinishedDownload[] = JSON.parse(store.get(key) || '[]')
    return downloads.filter(download => typeof download?.request?.fileId === 'string')
  } catch {
    return []
  }
}

/** Other windows of the program write here as well. */
export const changeUnfinishedDownloads = (
  change: (downloads: readonly UnfinishedDownload[]) => readonly UnfinishedDownload[],
  store = preferences,
): Promise<void> => store.set(key, JSON.stringify(change(readUnfinishedDownloads(store))))
