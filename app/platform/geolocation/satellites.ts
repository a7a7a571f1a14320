import {NativeModule, requireOptionalNativeModule} from 'expo'
import type {LocationObject} from 'expo-location'
import type {Position} from '#/platform/geolocation/Geolocation'
import {positionOf} from '#/platform/geolocation/positionOf'

declare class Phone extends NativeModule<{position: (location: LocationObject) => void}> {
  /** Whether the phone lacks Google's services, the only ones that the library asks for its place. */
  needsSatellites(): boolean
  followSatellites(isWanted: boolean): Promise<void>
}

// Only Android phones have it.
const phone = requireOptionalNativeModule<Phone>('Phone')

const listeners = new Set<(position: Position) => void>()

let isNeeded: boolean | undefined

/** Whether the phone's satellites have to be asked directly. */
export const needsSatellites = (): boolean => {
  isNeeded ??= phone?.needsSatellites() ?? false
  return isNeeded
}

/** Every position that the phone finds by itself; returns how to stop. */
export function followSatellites(
  onPosition: (position: Position) => void,
  onFailure: (error: unknown) => void,
): () => void {
  const listener = (position: Position) => onPosition(position)
  listeners.add(listener)
  if (listeners.size === 1) phone?.followSatellites(true).catch(onFailure)
  return () => {
    if (listeners.delete(listener) && listeners.size === 0) phone?.followSatellites(false).catch(() => {})
  }
}

phone?.addListener('position', location => {
  for (const tell of [...listeners]) tell(positionOf(location))
})
