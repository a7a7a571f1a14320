import {activateKeepAwakeAsync, deactivateKeepAwake} from 'expo-keep-awake'
import {KeepAwakeHolders} from '#/platform/keep-awake/KeepAwakeHolders'

export const keepAwakeHolders = new KeepAwakeHolders(isAwake => {
  // Also before it is kept on: a phone that has opened a new window takes it for the one that was on.
  deactivateKeepAwake().catch(() => {})
  if (isAwake) activateKeepAwakeAsync().catch(() => {})
})
