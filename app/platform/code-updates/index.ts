import {checkForUpdateAsync, fetchUpdateAsync, isEnabled} from 'expo-updates'
import type {CodeUpdates} from '#/platform/code-updates/CodeUpdates'

export const codeUpdates: CodeUpdates = {
  isAvailable: isEnabled && !__DEV__,
  hasNews: async () => (await checkForUpdateAsync()).isAvailable,
  async fetch() {
    await fetchUpdateAsync()
  },
}
