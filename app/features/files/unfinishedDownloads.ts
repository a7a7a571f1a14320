import type {DownloadRequest} from '#/features/files/LocalFileStore'
import {preferences} from '#/platform/preferences'

const key = 'unfinished_downloads'

/** What the user was waiting for when the program ended. */
export function readUnfinishedDownloads(store = preferences): readonly DownloadRequest[] {
  try {
    return JSON.parse(store.get(key) || '[]')
  } catch {
    return []
  }
}

export const writeUnfinishedDownloads = (
  requests: Iterable<DownloadRequest>,
  store = preferences,
): Promise<void> => store.set(key, JSON.stringify([...requests]))
