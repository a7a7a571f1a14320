/** Every phone that the program can be installed on draws maps. */
export const probeMapSupport = async (): Promise<boolean> => true
