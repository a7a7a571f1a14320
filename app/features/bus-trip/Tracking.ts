import type {BusTripRecord, MapPoint} from '#/features/transport/records'

/** One place where the phone has been. */
export interface TrackedPoint extends MapPoint {
  readonly recordedAt: Date
  /** In metres per second. */
  readonly speed?: number | undefined
}

/** Hears of what this phone records while it drives along. */
export interface TrackingCallbacks {
  /** A position has passed the filter. */
  readonly onPosition: (point: TrackedPoint) => void
  /** A position has reached the filter, and passed it or not. */
  readonly onFilterResult: (isAccepted: boolean) => void
  /** The server says that the trip is over. */
  readonly onTripEnded: (tripId: string) => void
}

/** What the trip's holder needs of the service that records where this phone is. */
export interface Tracking<Anchor = unknown> {
  /** The trip that is being recorded. */
  readonly tripId: string | undefined
  readonly owner: object | undefined
  attachOwner(owner: object, callbacks: TrackingCallbacks): void
  detachOwner(owner: object): void
  setOwnerActive(owner: object, isActive: boolean): void
  loadAnchor(trip: BusTripRecord): Promise<Anchor>
  /** Whether the trip is being recorded now. */
  start(
    tripId: string,
    busId: string,
    anchor: Anchor,
    options?: {initialPoint?: TrackedPoint | undefined},
  ): Promise<boolean>
  flushNow(): Promise<void>
  stop(): Promise<void>
}

/** The trip that was begun on this phone. */
export interface RunningTripMarker {
  readonly tripId: string
  readonly busId: string
  readonly label: string
}
