/** A browser shows a page as it was left. */
export function addLaunchIntentListener(_: () => void): void {}
export function removeLaunchIntentListener(_: () => void): void {}
export function takeNewWindow(): void {}
