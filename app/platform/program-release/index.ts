/** Phones have the whole program with them, and get a new one from their store. */
export const loadAgain: (() => void) | undefined = undefined
export const reloadIfReplaced = async (): Promise<boolean> => false
