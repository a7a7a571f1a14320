export interface DeviceInformation {
  /** Its maker and model; in a browser, the browser's name. */
  readonly name: string | undefined
  readonly type: 'ANDROID' | 'IOS' | 'WEB'
  /** The installed program's own version and build number. */
  readonly version: string | undefined
  readonly build: string | undefined
  /** The device's languages, the preferred one first: "ar", "en-GB". */
  readonly languages: readonly string[]
}
