import {NativeModule, requireOptionalNativeModule} from 'expo'

declare class Phone extends NativeModule<{launchIntent: () => void}> {}

// Only Android phones have it.
const phone = requireOptionalNativeModule<Phone>('Phone')

let listeners: readonly (() => void)[] | undefined

/**
 * Calls `listener` each time the program is brought to the front by its icon or by the notification that
 * stands for as long as the phone tells where it is.
 */
export function addLaunchIntentListener(listener: () => void): void {
  if (!listeners) phone?.addListener('launchIntent', () => listeners?.forEach(call => void call()))
  listeners = [...(listeners ?? []), listener]
}

export function removeLaunchIntentListener(listener: () => void): void {
  listeners = listeners?.filter(other => other !== listener)
}
