import {
  addNetworkStateListener,
  getNetworkStateAsync,
  type NetworkState,
  NetworkStateType,
} from 'expo-network'
import type {ConnectionKind, Connectivity} from '#/platform/connectivity/Connectivity'

const listeners = new Set<(kind: ConnectionKind) => void>()
let kind: ConnectionKind = 'other'

function take(state: NetworkState): void {
  const now = kindOf(state)
  if (now === kind) return
  kind = now
  for (const listener of [...listeners]) listener(now)
}

function kindOf({isConnected, type}: NetworkState): ConnectionKind {
  if (isConnected === false || type === NetworkStateType.NONE) return 'none'
  if (type === NetworkStateType.WIFI || type === NetworkStateType.ETHERNET) return 'wifi'
  return type === NetworkStateType.CELLULAR ? 'mobile' : 'other'
}

getNetworkStateAsync().then(take, () => {})
addNetworkStateListener(take)

export const connectivity: Connectivity = {
  get kind() {
    return kind
  },
  listen(listener) {
    listeners.add(listener)
    return () => listeners.delete(listener)
  },
}
