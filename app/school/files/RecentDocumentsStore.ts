/*
 * Keeps a short list of picked documents as JSON in the preferences. Recording reads the stored
 * list, puts the new documents before it and writes the whole back; nothing is cached, so each
 * reading parses the text again.
 */
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {preferences} from '#/platform/preferences'
import {isMedia, mimeTypeForFileName} from '#/school/files/fileNames'
import {reportError} from '#/shell/crashReporting'

export interface RecentDocument {
  readonly path: string
  readonly filename: string
  readonly mimeType: string
  readonly pickedAt: Date
}

const key = 'recent_documents'
const mostKept = 30

/** The documents that the user has picked lately, the newest first. */
export class RecentDocumentsStore {
  list(): readonly RecentDocument[] {
    try {
      const stored: unknown = JSON.parse(preferences.get(key) || '[]')
      // A damaged entry yields an empty array and vanishes, without costing the others.
      return Array.isArray(stored) ? stored.flatMap(readDocument) : []
    } catch {
      return []
    }
  }

  /** Never rejects. */
  async record(files: readonly LocalFile[]): Promise<void> {
    const pickedAt = new Date()
    const documents = files
      .map(({uri, name}) => ({path: uri, filename: name, mimeType: mimeTypeForFileName(name), pickedAt}))
      // A browser's address of a file ends with the page.
      .filter(({path, mimeType}) => !isMedia(mimeType) && !path.startsWith('blob:'))
    // A pick of photos alone leaves the stored list untouched.
    if (documents.length === 0) return
    // A document picked again loses its old entry and moves to the front with the new time.
    const others = this.list().filter(({path}) => !documents.some(document => document.path === path))
    const list = [...documents, ...others].slice(0, mostKept)
    // The time is stored as local clock text: 10:00 UTC on a device two hours ahead becomes 12:00
    // without a "Z", which Date reads back as local time.
    const text = JSON.stringify(list.map(document => ({...document, pickedAt: localText(document.pickedAt)})))
    await preferences
      .set(key, text)
      .catch(error => reportError(error, 'RecentDocumentsStore', {operation: 'record'}))
  }
}

function readDocument(stored: unknown): RecentDocument[] {
  // Taking fields from null would throw; from a number they merely come out undefined and fail the
  // check below.
  const {path, filename, mimeType, pickedAt} = (stored ?? {}) as {readonly [key: string]: unknown}
  if (typeof path !== 'string' || !path || typeof filename !== 'string') return []
  // A missing or unreadable time gives an invalid date, which is replaced by the start of 1970 so
  // that the document itself is kept.
  const date = new Date(String(pickedAt))
  return [
    {
      path,
      filename,
      mimeType: typeof mimeType === 'string' ? mimeType : mimeTypeForFileName(filename),
      pickedAt: Number.isNaN(date.getTime()) ? new Date(1970, 0, 1) : date,
    },
  ]
}

/** The date and time on the device's clock, without a zone. */
const localText = (date: Date) =>
  new Date(date.getTime() - date.getTimezoneOffset() * 60_000).toISOString().slice(0, -1)
