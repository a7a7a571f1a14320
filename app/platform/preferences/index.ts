import AsyncStorage from '@react-native-async-storage/async-storage'
import {createPreferences} from '#/platform/preferences/createPreferences'

/** The device's small settings. Read from memory after `load`; written without anybody waiting for it. */
export const preferences = createPreferences({
  async readAll() {
    const keys = await AsyncStorage.getAllKeys()
    return (await AsyncStorage.multiGet(keys)).filter((entry): entry is [string, string] => entry[1] !== null)
  },
  write: (key, text) => AsyncStorage.setItem(key, text),
  remove: key => AsyncStorage.removeItem(key),
})
