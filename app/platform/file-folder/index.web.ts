import {type FileFolder, type KeptFile, StorageException} from '#/platform/file-folder/FileFolder'
import {BrowserFile} from '#/platform/local-files/index.web'

/** A file's bytes lie in pieces of this size: the most that a closed page loses. */
const pieceSize = 4 * 1024 * 1024
/** So many pieces may be in memory until the disk has taken them. */
const mostWaiting = 3

interface FileRecord {
  readonly changedAt: number
  /** The name under which the file's pieces are stored. A renamed file keeps its pieces. */
  readonly content: string
}

/** Files that the browser would not store, by folder and name: they are there until the page closes. */
const unstored = new Map<string, BrowserFile & KeptFile>()

/**
 * Lies in the browser's database: unlike the browser's file system, that is also there on pages without a certificate,
 * and in every browser.
 */
export function openFolder(folder: string): FileFolder {
  const keyOf = (name: string) => [folder, name]
  const pathOf = (name: string) => `${folder}/${name}`
  const hold = (name: string, parts: BlobPart[]) => {
    unstored.get(pathOf(name))?.forget()
    const file = Object.assign(new BrowserFile(new Blob(parts), name), {changedAt: Date.now()})
    unstored.set(pathOf(name), file)
    return file
  }

  return {
    async list() {
      const stored = await transact('readonly', async ({files, pieces}) => {
        const all = IDBKeyRange.bound([folder], [folder, []])
        const [keys, records] = await Promise.all([answer(files.getAllKeys(all)), answer(files.getAll(all))])
        return Promise.all(
          records.map((record: FileRecord, index) => readFile((keys[index] as string[])[1]!, record, pieces)),
        )
      })
      return [...stored, ...[...unstored].flatMap(([path, file]) => (path === pathOf(file.name) ? file : []))]
    },

    find: async name =>
      unstored.get(pathOf(name)) ??
      transact('readonly', async ({files, pieces}) => {
        const record: FileRecord | undefined = await answer(files.get(keyOf(name)))
        return record && readFile(name, record, pieces)
      }),

    async append(name) {
      const start = await transact('readonly', async ({files, pieces}) => {
        const record: FileRecord | undefined = await answer(files.get(keyOf(name)))
        return record && {content: record.content, count: await answer(pieces.count(piecesOf(record)))}
      })
      const content = start?.content ?? `${Date.now()}-${Math.random()}`
      let count = start?.count ?? 0
      let waiting: Uint8Array<ArrayBuffer>[] = []
      let size = 0
      /** Pieces on their way to the disk, in their order. */
      const storing: Promise<void>[] = []

      const put = (parts: Uint8Array<ArrayBuffer>[], index: number) =>
        transact('readwrite', async ({files, pieces}) => {
          if (index === 0) await removeFile(keyOf(name), files, pieces)
          const record: FileRecord | undefined = await answer(files.get(keyOf(name)))
          const isOurs = index === 0 || record?.content === content
          if (!isOurs || (await answer(pieces.count(piecesOf({content})))) !== index) throw new Taken()
          pieces.put(new Blob(parts), [content, index]).onerror = event => {
            // Safari keeps no blobs in a private window.
            event.preventDefault()
            pieces.put(parts, [content, index])
          }
          files.put({content, changedAt: Date.now()} satisfies FileRecord, keyOf(name))
        })

      /** The first piece tells whether the browser stores the file. */
      let begun = Promise.resolve()
      const storeOrHold = async (parts: Uint8Array<ArrayBuffer>[], index: number) => {
        await begun
        const held = unstored.get(pathOf(name))
        if (held) return void hold(name, [held.blob, ...parts])
        await put(parts, index).catch(error => {
          if (index > 0 || !(error instanceof StorageException)) throw error
          hold(name, parts)
        })
      }

      const store = () => {
        const stored = storeOrHold(waiting, count)
        if (count === 0) begun = stored
        count++
        waiting = []
        size = 0
        // The caller awaits `stored` too and is told of a failure there.
        stored.catch(() => {})
        storing.push(stored)
      }

      return {
        async write(bytes) {
          waiting.push(bytes)
          size += bytes.length
          if (size < pieceSize) return
          store()
          // A slow disk holds up the network only when it stays slow.
          if (storing.length > mostWaiting) await storing.shift()
        },
        async close() {
          if (size > 0 || count === 0) store()
          await Promise.all(storing)
        },
      }
    },

    async rename(name, newName) {
      const held = unstored.get(pathOf(name))
      if (held) {
        unstored.delete(pathOf(name))
        return hold(newName, [held.blob])
      }
      return transact('readwrite', async ({files, pieces}) => {
        const record: FileRecord | undefined = await answer(files.get(keyOf(name)))
        if (!record) throw new Error(`No file ${name}`)
        await removeFile(keyOf(newName), files, pieces)
        files.put(record, keyOf(newName))
        files.delete(keyOf(name))
        return readFile(newName, record, pieces)
      })
    },

    async remove(name) {
      unstored.get(pathOf(name))?.forget()
      unstored.delete(pathOf(name))
      await transact('readwrite', ({files, pieces}) => removeFile(keyOf(name), files, pieces))
    },
  }
}

/** Another page of the program writes the same file, or a piece is missing: trying again may help. */
class Taken extends Error {}

const piecesOf = ({content}: Pick<FileRecord, 'content'>) => IDBKeyRange.bound([content], [content, []])

/** Files that were handed out, by their content: their addresses keep the bytes on the disk. */
const given = new Map<string, BrowserFile>()

async function readFile(name: string, record: FileRecord, pieces: IDBObjectStore): Promise<KeptFile> {
  const stored = await answer<(Blob | Uint8Array<ArrayBuffer>[])[]>(pieces.getAll(piecesOf(record)))
  const blob = new Blob(stored.flat())
  const file = Object.assign(new BrowserFile(blob, name), {changedAt: record.changedAt})
  given.set(record.content, file)
  return file
}

async function removeFile(key: string[], files: IDBObjectStore, pieces: IDBObjectStore): Promise<void> {
  const record: FileRecord | undefined = await answer(files.get(key))
  if (!record) return
  given.get(record.content)?.forget()
  given.delete(record.content)
  pieces.delete(piecesOf(record))
  files.delete(key)
}

let database: Promise<IDBDatabase> | undefined

function openDatabase(): Promise<IDBDatabase> {
  if (!database) {
    const request = indexedDB.open('files', 1)
    request.onupgradeneeded = () => {
      for (const name of ['files', 'pieces']) request.result.createObjectStore(name)
    }
    database = answer(request)
    const forget = () => {
      database = undefined
    }
    // After a failure, the next request tries again.
    database.then(opened => {
      opened.onclose = forget
    }, forget)
  }
  return database
}

interface Stores {
  readonly files: IDBObjectStore
  readonly pieces: IDBObjectStore
}

/** Either all of it is stored, or nothing. */
async function transact<Result>(
  mode: IDBTransactionMode,
  act: (stores: Stores) => Promise<Result>,
): Promise<Result> {
  try {
    const transaction = (await openDatabase()).transaction(['files', 'pieces'], mode)
    const done = new Promise<void>((resolve, reject) => {
      transaction.oncomplete = () => resolve()
      transaction.onabort = () => reject(transaction.error)
    })
    const stores = {files: transaction.objectStore('files'), pieces: transaction.objectStore('pieces')}
    const [result] = await Promise.all([act(stores), done])
    return result
  } catch (error) {
    if (error instanceof Taken) throw error
    throw new StorageException(error, (error as Error | null)?.name === 'QuotaExceededError')
  }
}

const answer = <Result>(request: IDBRequest<Result>): Promise<Result> =>
  new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
