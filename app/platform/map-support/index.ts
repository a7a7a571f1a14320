import {requireOptionalNativeModule} from 'expo'

interface Phone {
  drawsMaps: () => boolean
}

/** The graphics processors of some cheap Android phones are too old for maps. */
export const probeMapSupport = async (): Promise<boolean> =>
  requireOptionalNativeModule<Phone>('Phone')?.drawsMaps() ?? true
