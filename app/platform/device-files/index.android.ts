import {Directory, File} from 'expo-file-system'
import {PermissionsAndroid, Platform} from 'react-native'
import type {DeviceFile, DeviceFiles} from '#/platform/device-files/DeviceFiles'
import {copyToTemporaryFile, localFileAt} from '#/platform/local-files'
import {preferences} from '#/platform/preferences'

const grantedKey = 'granted_folders'
const mostListed = 200

const storage = 'file:///storage/emulated/0'
const usualFolders = [
  'Download',
  'Documents',
  'Android/media/com.whatsapp/WhatsApp/Media/WhatsApp Documents',
  'WhatsApp/Media/WhatsApp Documents',
  'Telegram/Telegram Documents',
  'Documents/Telegram',
].map(path => `${storage}/${encodeURI(path)}`)

const grantedFolderUris = (): readonly string[] => JSON.parse(preferences.get(grantedKey) ?? '[]')

/** From Android 11 on a program sees others' documents only in folders that the user has opened. */
async function mayReadStorage(): Promise<boolean> {
  if (Number(Platform.Version) >= 30) return false
  const answer = await PermissionsAndroid.request('android.permission.WRITE_EXTERNAL_STORAGE')
  return answer === 'granted'
}

const describe = (file: File, name = file.name): DeviceFile =>
  Object.assign(localFileAt(file.uri, name), {changedAt: file.lastModified ?? 0})

export const deviceFiles: DeviceFiles | undefined = {
  folders: async () => [...grantedFolderUris(), ...((await mayReadStorage()) ? usualFolders : [])],
  async listFolder(folder) {
    const files = new Directory(folder).list().filter(entry => entry instanceof File)
    const described: DeviceFile[] = []
    for (const file of files.slice(0, mostListed)) {
      // In a folder that the user has opened each answer comes from another program: between them, taps get their turn.
      if (described.length % 10 === 9) await new Promise(resolve => setTimeout(resolve))
      described.push(describe(file))
    }
    return described
  },
  get hasGrantedFolders() {
    return grantedFolderUris().length > 0
  },
  async grantFolder() {
    const folder = await Directory.pickDirectoryAsync().catch(() => undefined)
    if (!folder) return false
    const folders = new Set([...grantedFolderUris(), folder.uri])
    await preferences.set(grantedKey, JSON.stringify([...folders]))
    return true
  },
  find(uri, name) {
    const file = new File(uri)
    return file.exists ? describe(file, name) : undefined
  },
  async materialize({uri, name}) {
    const file = new File(uri)
    if (!file.exists) return undefined
    if (!uri.startsWith('content:')) return localFileAt(uri, name)
    return copyToTemporaryFile(file, name)
  },
}
