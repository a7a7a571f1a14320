export interface DeviceInformation {
  /** What the owner calls the device, or its model. */
  readonly name: string | undefined
  readonly type: 'ANDROID' | 'IOS' | 'WEB'
  /** The installed program's own version and build number. */
  readonly version: string | undefined
  readonly build: string | undefined
  /** The device's languages, the preferred one first: "ar", "en-GB". */
  readonly languages: readonly string[]
}
