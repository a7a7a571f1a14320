import type {BusTripState} from '#/features/bus-trip/BusTripCubit'
import {DriverGpsService} from '#/features/trip-tracking/DriverGpsService'
import type {GpsPoint} from '#/features/trip-tracking/GpsPoint'
import {RunningTripMarkerStore} from '#/features/trip-tracking/RunningTripMarkerStore'
import {type TripAnchor, topSpeed} from '#/features/trip-tracking/TripAnchor'
import {keepAwakeHolders} from '#/platform/keep-awake'
import {lifecycle} from '#/platform/lifecycle'
import type {StartFix} from '#/school/transport/BusRepository'
import type {BusTripRecord} from '#/school/transport/records'
import {service} from '#/shell/service'

interface TrackingStart {
  /** The bus's position when the trip began. */
  readonly initialPoint?: StartFix
  readonly anchor?: TripAnchor
  readonly mayRequestPermission?: boolean
}

type OwnPosition = Pick<BusTripState, 'busPosition' | 'lastFixAt' | 'speedKmh' | 'gpsStale'>

/** The page of a trip, as its tracking uses it. */
interface TrackingPage {
  readonly show: (position: Partial<OwnPosition>) => void
  readonly onTripEnded: (tripId: string) => void
}

/** In milliseconds: for so long, unbelievable positions are nothing to worry about. */
const patienceWithGps = 30_000
const patienceWithSilence = 150_000

/** Has this phone record the bus's positions while its own trip runs, and shows them on a page. */
export class TripTracking {
  #isClosed = false
  #ownTripId: string | undefined
  /** Since when this phone has had no believable position. */
  #rejectedSince: number | undefined
  /** When this phone last told its position. */
  #heardAt = 0

  constructor(
    private readonly page: TrackingPage,
    private readonly gps = service(DriverGpsService),
    private readonly marker = service(RunningTripMarkerStore),
  ) {}

  /** Whether this phone records the trip. */
  shouldTrack({id}: BusTripRecord): boolean {
    return [this.#ownTripId, this.gps.tripId, this.marker.read()?.tripId].includes(id)
  }

  /** Whether this page shows the trip that is being recorded. */
  get ownsTracking(): boolean {
    return this.gps.tripId !== undefined && this.gps.owner === this
  }

  /** From now on this phone records the trip, also after a restart. */
  async ownTrip(trip: BusTripRecord, label: string): Promise<void> {
    this.#ownTripId = trip.id
    await this.marker.save({tripId: trip.id, busId: trip.bus_id, label})
  }

  async startTracking(trip: BusTripRecord, {anchor, ...options}: TrackingStart = {}): Promise<void> {
    const tracked = this.gps.tripId
    const isBusyElsewhere = tracked !== undefined && tracked !== trip.id && !options.initialPoint
    if (this.#isClosed || isBusyElsewhere || !this.shouldTrack(trip)) return
    this.#rejectedSince = undefined
    this.#heardAt = Date.now()
    this.gps.attachOwner(this, {
      onPosition: point => this.applyGpsPoint(point),
      onFilterResult: isAccepted => this.applyFilterResult(isAccepted),
      onTripEnded: tripId => this.page.onTripEnded(tripId),
    })
    this.gps.setOwnerActive(this, lifecycle.isInForeground)
    const from = anchor ?? this.gps.loadAnchor(trip)
    const isTracking = await this.gps.start(trip.id, trip.bus_id, from, options)
    // The driver may have switched off the phone's position, or taken back his permission.
    this.page.show({gpsStale: !isTracking})
    if (!isTracking) this.gps.detachOwner(this)
    else if (this.ownsTracking && lifecycle.isInForeground) keepAwakeHolders.acquire(this)
  }

  async resumeTrackingIfNeeded(trip: BusTripRecord, mayRequestPermission: boolean): Promise<void> {
    if (this.gps.tripId) this.reattachTracking(trip)
    else await this.startTracking(trip, {mayRequestPermission})
  }

  /** Takes the trip over from the page on which it was shown before. */
  reattachTracking(trip: BusTripRecord): void {
    if (this.gps.tripId === trip.id && this.gps.owner !== this) void this.startTracking(trip)
  }

  async stopTracking(tripId: string): Promise<void> {
    if (this.gps.tripId === tripId) await this.gps.stop()
    // Where the school has ended the trip, tracking has stopped by itself.
    if (!this.ownsTracking) keepAwakeHolders.release(this)
  }

  applyGpsPoint({latitude, longitude, recordedAt, speed}: GpsPoint): void {
    const isSpeed = speed !== undefined && speed >= 0 && speed <= topSpeed
    this.page.show({
      busPosition: {latitude, longitude},
      lastFixAt: recordedAt,
      speedKmh: isSpeed ? speed * 3.6 : undefined,
    })
  }

  applyFilterResult(isAccepted: boolean): void {
    this.#heardAt = Date.now()
    this.#rejectedSince = isAccepted ? undefined : (this.#rejectedSince ?? Date.now())
    const gpsStale = Date.now() - (this.#rejectedSince ?? Date.now()) > patienceWithGps
    if (isAccepted || gpsStale) this.page.show({gpsStale})
  }

  /** A bus that stands still tells its position once a minute, too. */
  noticeSilence(): void {
    if (this.ownsTracking && Date.now() - this.#heardAt > patienceWithSilence)
      this.page.show({gpsStale: true})
  }

  /** Whether the page is looked at. */
  setInView(isInView: boolean): void {
    this.gps.setOwnerActive(this, isInView)
    if (isInView && this.ownsTracking) keepAwakeHolders.acquire(this)
    else if (!isInView) keepAwakeHolders.release(this)
  }

  /** The recording goes on; the trip's next page takes it over. */
  close(): void {
    this.#isClosed = true
    this.gps.detachOwner(this)
    keepAwakeHolders.release(this)
  }
}
