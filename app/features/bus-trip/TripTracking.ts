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
  /** Where the bus stood when the trip began. */
  readonly initialPoint?: StartFix
  readonly anchor?: TripAnchor
  readonly mayRequestPermission?: boolean
}

type OwnPosition = Pick<BusTripState, 'busPosition' | 'lastFixAt' | 'speedKmh' | 'gpsStale'>

/** What a page that shows a trip does with its track. */
interface TrackingPage {
  readonly show: (position: Partial<OwnPosition>) => void
  readonly onTripEnded: (tripId: string) => void
}

/** Positions that cannot be believed are nothing to worry about for so long. */
const patienceWithGps = 30_000
const patienceWithSilence = 150_000

/** Has this phone record where the bus is while its own trip runs, and tells a page what comes of it. */
export class TripTracking {
  #isClosed = false
  #ownTripId: string | undefined
  /** Since when this phone has had no position that can be believed. */
  #rejectedSince: number | undefined
  /** When this phone has last said where it is. */
  #heardAt = 0

  constructor(
    private readonly page: TrackingPage,
    private readonly gps = service(DriverGpsService),
    private readonly marker = service(RunningTripMarkerStore),
  ) {}

  /** Whether the trip is this phone's to record. */
  shouldTrack({id}: BusTripRecord): boolean {
    return [this.#ownTripId, this.gps.tripId, this.marker.read()?.tripId].includes(id)
  }

  /** Whether this page shows the trip that is being recorded. */
  get ownsTracking(): boolean {
    return this.gps.tripId !== undefined && this.gps.owner === this
  }

  /** From now on the trip is this phone's, also after a restart. */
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
    // The driver may have switched it off, or taken back his permission.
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

  /** Also a bus that stands tells where it is once a minute. */
  noticeSilence(): void {
    if (this.ownsTracking && Date.now() - this.#heardAt > patienceWithSilence)
      this.page.show({gpsStale: true})
  }

  /** Whether anybody sees the page. */
  setInView(isInView: boolean): void {
    this.gps.setOwnerActive(this, isInView)
    if (isInView && this.ownsTracking) keepAwakeHolders.acquire(this)
    else if (!isInView) keepAwakeHolders.release(this)
  }

  /** The trip goes on being recorded; a later page takes it over. */
  close(): void {
    this.#isClosed = true
    this.gps.detachOwner(this)
    keepAwakeHolders.release(this)
  }
}
