/** A browser has no launch screen. */
export const launchScreen = {hold(): void {}, release(): void {}}
