import {Directory, File, Paths} from 'expo-file-system'
import type {LocalFile, TemporaryFiles} from '#/platform/local-files/LocalFile'
import {randomId} from '#/platform/random-id'

const day = 24 * 60 * 60 * 1000

const folder = () => new Directory(Paths.cache, 'compressed_media')
/** Where the system puts the copies of the photos and videos that the user picks. */
const pickedMedia = () => new Directory(Paths.cache, 'ImagePicker')

/** The phone's file at this address. Copies that the system makes for the program have names of their own. */
export function localFileAt(uri: string, name?: string): LocalFile {
  const file = new File(uri)
  return {uri, name: name ?? file.name, size: file.size ?? 0, bytes: () => file.bytes()}
}

/** Takes over a file that a device facility has made. */
export async function adoptTemporaryFile(uri: string, name: string): Promise<LocalFile> {
  const file = new File(uri)
  await file.move(newFile(name))
  return localFileAt(file.uri, name)
}

/** Keeps the name's ending: some systems know a file's type by nothing else. */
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
      const folders = [folder(), pickedMedia()].filter(({exists}) => exists)
      for (const entry of folders.flatMap(each => each.list())) {
        const changedAt = (entry instanceof File && entry.lastModified) || 0
        if (changedAt < Date.now() - day) entry.delete()
      }
    }),
}

function ignoringFailure(act: () => void): void {
  try {
    act()
  } catch {}
}
