import {NativeModule, requireOptionalNativeModule} from 'expo'

declare class Phone extends NativeModule<{launchIntent: () => void}> {
  /** Whether the present window was opened by its icon or by that notification. */
  isLaunched(): boolean
}

// Only Android phones have it.
const phone = requireOptionalNativeModule<Phone>('Phone')

let listeners: readonly (() => void)[] | undefined

const tell = () => listeners?.forEach(call => void call())

/**
 * Calls `listener` each time the program is brought to the front by its icon or by the notification that
 * stands for as long as the phone tells where it is.
 */
export function addLaunchIntentListener(listener: () => void): void {
  if (!listeners) phone?.addListener('launchIntent', tell)
  listeners = [...(listeners ?? []), listener]
}

export function removeLaunchIntentListener(listener: () => void): void {
  listeners = listeners?.filter(other => other !== listener)
}

/** Call it when the running program has got a new window: the phone does not say by itself how that was opened. */
export function takeNewWindow(): void {
  if (phone?.isLaunched()) tell()
}
