import {AESEncryptionKey, AESSealedData, aesDecryptAsync, aesEncryptAsync} from 'expo-crypto'
import {preferences} from '#/platform/preferences'
import type {SealedText} from '#/platform/sealed-text/SealedText'
import {secureStorage} from '#/platform/secure-storage'

const name = 'sealed_text'
const keyName = 'sealed_text_key'
/** In base64; the encrypted text follows. */
const nonceLength = 16

let key: AESEncryptionKey | undefined

/** The key lies in the phone's secure storage, for as long as there is a text. */
export const sealedText: SealedText = {
  async read() {
    const sealed = preferences.get(name)
    if (!sealed) return undefined
    const storedKey = await secureStorage.read(keyName)
    try {
      key = await AESEncryptionKey.import(storedKey!, 'base64')
      const data = AESSealedData.fromParts(sealed.slice(0, nonceLength), sealed.slice(nonceLength))
      // Before Android 10 zeros follow the text, where its seal had been.
      return new TextDecoder().decode(await aesDecryptAsync(data, key)).replace(/\0+$/, '')
    } catch {
      await sealedText.remove()
      return undefined
    }
  },
  async write(text) {
    key ??= await makeKey()
    const data = await aesEncryptAsync(new TextEncoder().encode(text), key)
    await preferences.set(name, await data.combined('base64'))
  },
  async remove() {
    key = undefined
    await Promise.all([preferences.remove(name), secureStorage.remove(keyName)])
  },
}

async function makeKey(): Promise<AESEncryptionKey> {
  const made = await AESEncryptionKey.generate()
  await secureStorage.write(keyName, await made.encoded('base64'))
  return made
}
