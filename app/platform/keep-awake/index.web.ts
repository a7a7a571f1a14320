import {KeepAwakeHolders} from '#/platform/keep-awake/KeepAwakeHolders'

// Only secure pages have a wake lock, and not in every browser.
const request = () => navigator.wakeLock?.request('screen').catch(() => undefined)

let lock: ReturnType<typeof request> | undefined

function keepAwake(isAwake: boolean): void {
  lock?.then(held => held?.release())
  lock = isAwake ? request() : undefined
}

export const keepAwakeHolders = new KeepAwakeHolders(keepAwake)

// The browser takes the lock away from a page that is out of sight.
globalThis.document?.addEventListener('visibilitychange', () => {
  if (document.visibilityState === 'visible' && keepAwakeHolders.isHeld) keepAwake(true)
})
