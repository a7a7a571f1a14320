import {Directory, File, FileMode, Paths} from 'expo-file-system'
import {type FileFolder, type KeptFile, StorageException} from '#/platform/file-folder/FileFolder'

/** A temporary folder may be emptied by the system when room is short. */
export function openFolder(name: string, {isTemporary = false} = {}): FileFolder {
  const place = () => {
    const directory = new Directory(isTemporary ? Paths.cache : Paths.document, name)
    directory.create({intermediates: true, idempotent: true})
    return directory
  }
  const fileNamed = (fileName: string) => new File(place(), fileName)

  return {
    list: () =>
      attempt(() =>
        place()
          .list()
          .filter(entry => entry instanceof File)
          .map(describe),
      ),
    find: fileName =>
      attempt(() => {
        const file = fileNamed(fileName)
        return file.exists ? describe(file) : undefined
      }),
    append: fileName =>
      attempt(() => {
        const file = fileNamed(fileName)
        if (!file.exists) file.create()
        const handle = file.open(FileMode.Append)
        return {
          write: bytes => attempt(() => handle.writeBytes(bytes)),
          close: () => attempt(() => handle.close()),
        }
      }),
    rename: (fileName, newName) =>
      attempt(() => {
        const file = fileNamed(fileName)
        file.moveSync(fileNamed(newName), {overwrite: true})
        return describe(file)
      }),
    remove: fileName =>
      attempt(() => {
        const file = fileNamed(fileName)
        if (file.exists) file.delete()
      }),
  }
}

const describe = (file: File): KeptFile => ({
  uri: file.uri,
  name: file.name,
  size: file.size,
  changedAt: file.lastModified ?? 0,
  bytes: () => file.bytes(),
})

async function attempt<Result>(act: () => Result): Promise<Result> {
  try {
    return act()
  } catch (error) {
    throw new StorageException(error, saysFull(error) || Paths.availableDiskSpace < leastRoom)
  }
}

/** In bytes. An iPhone says that it is full in its user's own language. */
const leastRoom = 16 * 1024 * 1024
const saysFull = (error: unknown) => /ENOSPC|no space left/i.test(String(error))
