import {activateKeepAwakeAsync, deactivateKeepAwake} from 'expo-keep-awake'
import {KeepAwakeHolders} from '#/platform/keep-awake/KeepAwakeHolders'

export const keepAwakeHolders = new KeepAwakeHolders(isAwake => {
  const change = isAwake ? activateKeepAwakeAsync() : deactivateKeepAwake()
  change.catch(() => {})
})
