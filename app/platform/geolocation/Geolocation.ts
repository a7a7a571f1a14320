/** Where the device is, as it says itself. */
export interface Position {
  /** In degrees. */
  readonly latitude: number
  readonly longitude: number
  /** When the device was at this place. */
  readonly time: Date
  /** In metres: how far off this may be. */
  readonly accuracy?: number | undefined
  /** In metres per second. Devices that do not know it say so in their own ways: with nothing, NaN or -1. */
  readonly speed?: number | undefined
  /** In degrees from north, clockwise; unknown as above. */
  readonly heading?: number | undefined
}

/** `unsupported`: the device cannot even say whether it may. */
export type LocationReadiness =
  'ok' | 'serviceDisabled' | 'permissionDenied' | 'reducedAccuracy' | 'unsupported'

/** Stands among the phone's notifications for as long as the phone tells where it is. */
export interface SharingNotice {
  readonly title: string
  readonly text: string
  /** The name of this kind of notification in the phone's settings. */
  readonly channelName: string
}

type OnPosition = (position: Position) => void
type OnFailure = (error: unknown) => void

export interface Geolocation {
  /** Whether the program may know exactly where the device is. Asks the user only when `mayAsk` is set. */
  readiness: (mayAsk: boolean) => Promise<LocationReadiness>
  /** Whether the user has refused for good: only the system's settings can change that. */
  isRefusedForGood: () => Promise<boolean>
  openSettings: () => void
  /** The position now. Rejects when there is none within so many milliseconds, 15 seconds unless told otherwise. */
  current: (patience?: number) => Promise<Position>
  /** Every position while a page is looked at; returns how to stop. */
  watch: (onPosition: OnPosition, onFailure: OnFailure) => () => void
  /**
   * Positions also while the screen is off, a few seconds apart; returns how to stop. Call it while the
   * program is on the screen: phones begin this at no other time.
   */
  share: (notice: SharingNotice, onPosition: OnPosition, onFailure: OnFailure) => () => void
}
