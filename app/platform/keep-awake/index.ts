import {activateKeepAwakeAsync, deactivateKeepAwake} from 'expo-keep-awake'
import {KeepAwakeHolders} from '#/platform/keep-awake/KeepAwakeHolders'

export const keepAwakeHolders = new KeepAwakeHolders(isAwake => {
  // Also before the screen is kept on: a phone that has opened a new window still keeps the setting of the old one.
  deactivateKeepAwake().catch(() => {})
  if (isAwake) activateKeepAwakeAsync().catch(() => {})
})
