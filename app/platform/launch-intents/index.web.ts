/** Whoever goes back to a page in a browser finds it as it was. */
export function addLaunchIntentListener(_: () => void): void {}
export function removeLaunchIntentListener(_: () => void): void {}
export function takeNewWindow(): void {}
