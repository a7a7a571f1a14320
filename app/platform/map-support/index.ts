/** Every phone that the program can be installed on draws maps. */
export const canDrawMaps = async (): Promise<boolean> => true
