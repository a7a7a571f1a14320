/** A browser has none. */
export const launchScreen = {hold(): void {}, release(): void {}}
