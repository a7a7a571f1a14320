/** Phones have the whole program with them. */
export const reloadIfReplaced = async (): Promise<boolean> => false
