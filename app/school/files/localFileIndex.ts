import type {KeptFile} from '#/platform/file-folder/FileFolder'
import {preferences} from '#/platform/preferences'
import {mimeTypeForFileName} from '#/school/files/fileNames'

/** One attachment that lies on this device. */
export interface SavedAttachment {
  readonly fileId: string
  readonly filename: string
  readonly mimeType: string
  /** In milliseconds. */
  readonly savedAt: number
  /** The high-quality copy. */
  readonly high: boolean
  readonly durationMs: number | undefined
  readonly file: KeptFile
}

export const localFileIndexKey = 'local_files_index'

type LocalFileEntry = {readonly [key: string]: unknown}

/** The descriptions of the kept files; undefined when they are lost or cannot be read. */
export function readLocalFileIndex(store = preferences): ReadonlyMap<string, LocalFileEntry> | undefined {
  try {
    const index: unknown = JSON.parse(store.get(localFileIndexKey) ?? '')
    if (typeof index !== 'object' || index === null || Array.isArray(index)) return undefined
    return new Map(Object.entries(index).map(([id, entry]) => [id, (entry ?? {}) as LocalFileEntry]))
  } catch {
    return undefined
  }
}

/** Where the description lacks a value, the file itself tells enough to be opened. */
export function describeSavedFile(
  fileId: string,
  file: KeptFile,
  entry: LocalFileEntry = {},
): SavedAttachment {
  const {filename, mimeType, savedAt, high, durationMs} = entry
  const savedTime = Date.parse(String(savedAt))
  return {
    fileId,
    filename: typeof filename === 'string' ? filename : file.name,
    mimeType: typeof mimeType === 'string' ? mimeType : mimeTypeForFileName(file.name),
    savedAt: Number.isNaN(savedTime) ? file.changedAt : savedTime,
    high: high === true,
    durationMs: typeof durationMs === 'number' ? Math.trunc(durationMs) : undefined,
    file,
  }
}

type Description = Omit<SavedAttachment, 'file'>

/** Adds to the descriptions, which other windows of the program change as well. */
export function addToLocalFileIndex(files: Iterable<Description>, store = preferences): Promise<void> {
  const entries = [...files].map(({fileId, filename, mimeType, savedAt, high, durationMs}) => {
    const entry = {filename, mimeType, savedAt: new Date(savedAt).toISOString(), durationMs}
    return [fileId, high ? {...entry, high} : entry] as const
  })
  return write([...(readLocalFileIndex(store) ?? []), ...entries], store)
}

export function removeFromLocalFileIndex(fileId: string, store = preferences): Promise<void> {
  return write(
    [...(readLocalFileIndex(store) ?? [])].filter(([id]) => id !== fileId),
    store,
  )
}

export const clearLocalFileIndex = (store = preferences): Promise<void> => write([], store)

const write = (
  entries: readonly (readonly [string, LocalFileEntry])[],
  store: typeof preferences,
): Promise<void> => store.set(localFileIndexKey, JSON.stringify(Object.fromEntries(entries)))

const extensions: {readonly [mimeType: string]: string} = {
  'image/jpeg': 'jpg',
  'image/png': 'png',
  'image/gif': 'gif',
  'image/webp': 'webp',
  'image/heic': 'heic',
  'application/pdf': 'pdf',
  'video/mp4': 'mp4',
  'video/quicktime': 'mov',
  'video/webm': 'webm',
  'video/3gpp': '3gp',
}

/** The name that the file has on this device. */
export function keptFileName(
  fileId: string,
  {filename, mimeType}: {readonly filename?: unknown; readonly mimeType?: unknown},
): string {
  const known = Object.hasOwn(extensions, String(mimeType)) ? extensions[String(mimeType)] : undefined
  const written = /\.([a-z0-9]{1,8})$/.exec(String(filename).toLowerCase())?.[1]
  // Names of unfinished files end in "part".
  return `${fileId}.${known ?? (written === 'part' ? undefined : written) ?? 'bin'}`
}
