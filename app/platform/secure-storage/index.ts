import {deleteItemAsync, getItemAsync, setItemAsync, WHEN_UNLOCKED_THIS_DEVICE_ONLY} from 'expo-secure-store'
import type {SecureStorage} from '#/platform/secure-storage/SecureStorage'

const options = {keychainAccessible: WHEN_UNLOCKED_THIS_DEVICE_ONLY}

export const secureStorage: SecureStorage = {
  read: async key => (await getItemAsync(key, options)) ?? undefined,
  write: (key, secret) => setItemAsync(key, secret, options),
  remove: key => deleteItemAsync(key, options),
  wipe: key => deleteItemAsync(key, options),
  listen: () => () => {},
}
