/** A phone shows the program once. */
export const isFirstWindow = async (): Promise<boolean> => true
