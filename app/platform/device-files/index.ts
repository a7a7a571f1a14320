import type {DeviceFiles} from '#/platform/device-files/DeviceFiles'

/** Only Android lets programs look for files by themselves. */
export const deviceFiles: DeviceFiles | undefined = undefined
