import {Directory, File, FileMode, Paths} from 'expo-file-system'
import type {FilePart, LocalFile, TemporaryFiles} from '#/platform/local-files/LocalFile'
import {randomId} from '#/platform/random-id'

const day = 24 * 60 * 60 * 1000
/** For so long the list of recently picked documents can open them. */
const documentLife = 30 * day

const folder = () => new Directory(Paths.cache, 'compressed_media')
/** Where the system puts the copies of files that the user picks. */
const pickedMedia = () => new Directory(Paths.cache, 'ImagePicker')
const pickedDocuments = () => new Directory(Paths.cache, 'DocumentPicker')
/** Copies of attachments for programs that open or share them. */
const handedOver = () => new Directory(Paths.cache, 'handed_over')

/** The phone's file at this address. Copies that the system makes for the program have names of their own. */
export function localFileAt(uri: string, name?: string): LocalFile {
  const file = new File(uri)
  return {uri, name: name ?? file.name, size: file.size ?? 0, bytes: () => file.bytes()}
}

/** Reads a part of a file, without the rest of it in memory. */
export async function readPart({uri}: LocalFile, start: number, length: number): Promise<Uint8Array> {
  const handle = new File(uri).open(FileMode.ReadOnly)
  try {
    handle.offset = start
    return handle.readBytes(length)
  } finally {
    handle.close()
  }
}

/** Changes the file itself: picked files are copies that belong to the program. */
export async function overwrite(file: LocalFile, changes: readonly FilePart[]): Promise<LocalFile> {
  const handle = new File(file.uri).open(FileMode.ReadWrite)
  try {
    for (const {start, bytes} of changes) {
      handle.offset = start
      handle.writeBytes(bytes)
    }
  } finally {
    handle.close()
  }
  return file
}

/** Takes over a file that a part of the device has made, such as its camera. */
export async function adoptTemporaryFile(uri: string, name: string): Promise<LocalFile> {
  const file = new File(uri)
  await file.move(newFile(name))
  return localFileAt(file.uri, name)
}

/** Copies a file that belongs to somebody else. */
export async function copyToTemporaryFile(original: File, name: string): Promise<LocalFile> {
  const copy = newFile(name)
  await original.copy(copy)
  return localFileAt(copy.uri, name)
}

/** Other programs take a file's name from its address, where the program's own copy has an id. */
export async function copyUnderName({uri}: LocalFile, name: string): Promise<File> {
  const place = handedOver()
  place.create({intermediates: true, idempotent: true})
  const copy = new File(`${place.uri}${inAddress(name)}`)
  await new File(uri).copy(copy, {overwrite: true})
  return copy
}

/**
 * An Android phone opens no address with a bracket in it, and with an apostrophe or the like it cannot tell a picture
 * from other files.
 */
const inAddress = (name: string) =>
  encodeURIComponent(name).replace(/[!'()*~]/g, sign => `%${sign.charCodeAt(0).toString(16)}`)

/** Keeps the name's ending, by which alone some systems know a file's type. */
function newFile(name: string): File {
  folder().create({intermediates: true, idempotent: true})
  return new File(folder(), `${randomId()}${name.match(/\.\w+$/)?.[0] ?? ''}`)
}

export const temporaryFiles: TemporaryFiles = {
  create(name, bytes) {
    const file = newFile(name)
    file.write(bytes)
    return localFileAt(file.uri, name)
  },
  remove: ({uri}) => ignoringFailure(() => new File(uri).delete()),
  purge: () =>
    ignoringFailure(() => {
      for (const place of [folder(), pickedMedia(), handedOver()]) removeOld(place, day)
      removeOld(pickedDocuments(), documentLife)
      // Removes videos whose compression did not come to its end.
      removeOld(Paths.cache, day, file => file.extension === '.mp4')
    }),
}

function removeOld(place: Directory, life: number, isMeant = (_: File) => true): void {
  const files = place.exists ? place.list().filter(entry => entry instanceof File) : []
  for (const file of files.filter(isMeant))
    if ((file.lastModified ?? 0) < Date.now() - life) ignoringFailure(() => file.delete())
}

function ignoringFailure(act: () => void): void {
  try {
    act()
  } catch {}
}
