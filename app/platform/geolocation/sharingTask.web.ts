/** A browser loads no page by itself. */
export function defineSharingTask(_: () => Promise<boolean>): void {}
