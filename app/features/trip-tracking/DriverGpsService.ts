import {BusLocationSharing} from '#/features/trip-tracking/BusLocationSharing'
import {batchPointOf, type GpsPoint} from '#/features/trip-tracking/GpsPoint'
import {GpsQueueStore, queueLimit} from '#/features/trip-tracking/GpsQueueStore'
import {RunningTripMarkerStore} from '#/features/trip-tracking/RunningTripMarkerStore'
import {
  anchoredBy,
  anchorOf,
  isPlausible,
  readStoredAnchor,
  storedFormOf,
  type TripAnchor,
} from '#/features/trip-tracking/TripAnchor'
import {randomId} from '#/platform/random-id'
import {BusRepository} from '#/school/transport/BusRepository'
import type {BusTripRecord} from '#/school/transport/records'
import {ApiException, RateLimitedException} from '#/session/AppException'
import {LogoutHooks} from '#/session/LogoutHooks'
import {TrackedTrip} from '#/session/TrackedTrip'
import {reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'

const batchLimit = 100
const tickLength = 10_000
/** After so many ticks without points or an onlooker, the server is asked whether the trip still runs. */
const idleTicksPerCheck = 6

/** The page of the trip, as it follows the track. */
interface TrackOwner {
  /** Called with each position: whether it could be believed. */
  readonly onFilterResult: (isAccepted: boolean) => void
  readonly onPosition: (point: GpsPoint) => void
  /** Called when the server has ended the trip, or does not know it any more. */
  readonly onTripEnded: (tripId: string) => void
}

/** Records the bus's positions while a trip runs on this device, and sends them to the server. */
export class DriverGpsService {
  #tripId: string | undefined
  #busId: string | undefined
  #anchor: TripAnchor = {}
  /** Oldest first. */
  #queue: readonly GpsPoint[] = []
  #inFlight: readonly GpsPoint[] = []
  #flushTimer: ReturnType<typeof setInterval> | undefined
  #flushRunning: Promise<void> | undefined
  #idleTicks = 0
  /** The server has asked for no requests until then. */
  #quietUntil = 0
  /** Changes when another trip is begun, or tracking is stopped: code that has waited meanwhile then ends. */
  #generation = 0
  #pendingStart: {readonly tripId: string; readonly result: Promise<boolean>} | undefined
  #owner: {readonly identity: object; readonly calls: TrackOwner; isActive: boolean} | undefined

  constructor(
    private readonly sharing = service(BusLocationSharing),
    private readonly store = service(GpsQueueStore),
    private readonly buses = service(BusRepository),
    private readonly marker = service(RunningTripMarkerStore),
  ) {
    service(TrackedTrip).isRunning = () => this.#tripId !== undefined
    service(LogoutHooks).add(() => this.#leave())
  }

  get tripId(): string | undefined {
    return this.#tripId
  }

  get busId(): string | undefined {
    return this.#busId
  }

  get generation(): number {
    return this.#generation
  }

  /** The page that follows the track, if there is one. */
  get owner(): object | undefined {
    return this.#owner?.identity
  }

  attachOwner(identity: object, calls: TrackOwner): void {
    this.#owner = {identity, calls, isActive: true}
  }

  detachOwner(identity: object): void {
    if (this.owner === identity) this.#owner = undefined
  }

  /** Whether the owner's page is looked at. */
  setOwnerActive(identity: object, isActive: boolean): void {
    if (this.#owner?.identity === identity) this.#owner.isActive = isActive
  }

  /** Resolves with whether this trip is being tracked; a trip that was tracked before stays so when it is not. */
  start(
    tripId: string,
    busId: string | undefined,
    anchor: TripAnchor,
    {mayRequestPermission = true, initialPoint}: StartOptions = {},
  ): Promise<boolean> {
    if (tripId === this.#tripId) {
      this.#busId = busId ?? this.#busId
      return Promise.resolve(true)
    }
    if (this.#pendingStart?.tripId === tripId) return this.#pendingStart.result
    const generation = ++this.#generation
    const result = this.sharing.checkReadiness({mayRequestPermission}).then(readiness => {
      if (generation !== this.#generation) return false
      this.#pendingStart = undefined
      if (readiness === 'ok') this.#begin(tripId, busId, anchor, initialPoint)
      return readiness === 'ok'
    })
    this.#pendingStart = {tripId, result}
    return result
  }

  #begin(tripId: string, busId: string | undefined, anchor: TripAnchor, initialPoint?: Place): void {
    const stored = this.store.loadQueue()
    this.#forget()
    this.#tripId = tripId
    this.#busId = busId
    this.#anchor = anchor
    if (stored?.tripId === tripId) this.#queue = stored.points
    else this.store.clearQueue()
    if (initialPoint) this.#take({...initialPoint, clientPointId: randomId()})
    this.sharing.start(point => this.#take(point))
    this.#flushTimer = setInterval(() => this.#tick(), tickLength)
  }

  #forget(): void {
    clearInterval(this.#flushTimer)
    this.#tripId = undefined
    this.#busId = undefined
    this.#anchor = {}
    this.#queue = []
    this.#inFlight = []
    this.#idleTicks = 0
    this.#quietUntil = 0
  }

  #halt(): void {
    this.#generation++
    this.#pendingStart = undefined
    this.sharing.stop()
    this.#forget()
  }

  /** Ends tracking for good; unsent points are dropped. */
  async stop(): Promise<void> {
    this.#halt()
    await this.store.clearQueue()
    await this.store.clearFilterState()
  }

  /** The user has signed out. Unsent points stay on the device, and are sent when the trip goes on. */
  #leave(): void {
    this.#halt()
    // Without this state, the next user does not go on with the trip before the server has said whose it is.
    void this.store.clearFilterState()
  }

  async #endTracking(tripId: string): Promise<void> {
    if (tripId !== this.#tripId) return
    await this.stop()
    this.marker.clearIfTrip(tripId)
    this.#owner?.calls.onTripEnded(tripId)
  }

  /** The point from which a trip's positions are checked: the one from before a restart, or else the trip's start. */
  loadAnchor(trip: BusTripRecord): TripAnchor {
    const stored = this.store.loadFilterState()
    if (stored?.tripId === trip.id) return readStoredAnchor(stored.state)
    return anchorOf(trip.start_latitude, trip.start_longitude, trip.start_recorded_at ?? trip.started_at)
  }

  #take(point: GpsPoint): void {
    const isAccepted = isPlausible(point, this.#anchor)
    this.#owner?.calls.onFilterResult(isAccepted)
    if (!isAccepted || !this.#tripId) return
    this.#anchor = anchoredBy(this.#anchor, point)
    this.#owner?.calls.onPosition(point)
    this.#queue = [...this.#queue, point].slice(-queueLimit)
    this.#keep()
    this.store.saveFilterState(this.#tripId, storedFormOf(this.#anchor))
  }

  #keep(): void {
    const points = [...this.#inFlight, ...this.#queue]
    if (this.#tripId && points.length > 0) this.store.saveQueue(this.#tripId, points)
    else this.store.clearQueue()
  }

  #tick(): void {
    if (this.#flushRunning || Date.now() < this.#quietUntil) return
    if (this.#queue.length > 0) {
      this.#idleTicks = 0
      this.flush()
    } else if (this.#owner?.isActive) this.#idleTicks = 0
    else if (++this.#idleTicks === idleTicksPerCheck) {
      this.#idleTicks = 0
      this.#checkTrip()
    }
  }

  /** Sends the unsent points, unless that is under way. */
  flush(): Promise<void> {
    const tripId = this.#tripId
    if (this.#flushRunning || !tripId || this.#queue.length === 0) return Promise.resolve()
    this.#flushRunning = this.#drain(tripId).finally(() => {
      this.#flushRunning = undefined
    })
    return this.#flushRunning
  }

  /** Sends all points that wait by now. */
  async flushNow(): Promise<void> {
    await this.#flushRunning
    await this.flush()
  }

  async #drain(tripId: string): Promise<void> {
    let size = batchLimit
    while (tripId === this.#tripId && this.#queue.length > 0) {
      const batch = this.#queue.slice(0, size)
      this.#queue = this.#queue.slice(size)
      this.#inFlight = batch
      const answer = await this.buses.submitLocationBatch(tripId, batch.map(batchPointOf)).catch(failureOf)
      // The trip was ended or changed meanwhile, and its points with it.
      if (tripId !== this.#tripId) return
      this.#inFlight = []
      if ('trip_status' in answer) {
        this.#keep()
        if (answer.trip_status === 'ENDED') await this.#endTracking(tripId)
        continue
      }
      const {error} = answer
      if (isTripGone(error)) return this.#endTracking(tripId)
      const isRefused = error instanceof ApiException && refusals.includes(error.code)
      if (isRefused && batch.length === 1) {
        // A point that is always refused must not hold up the others.
        reportError(error, 'DriverGpsService', {operation: 'refusedPoint'})
        this.#keep()
        return
      }
      this.#queue = [...batch, ...this.#queue].slice(-queueLimit)
      this.#keep()
      if (error instanceof RateLimitedException) {
        this.#quietUntil = Date.now() + (error.retryAfterSeconds ?? 0) * 1000
      }
      if (!isRefused) return
      // One of the points is to blame: halving the batch finds it.
      size = Math.ceil(batch.length / 2)
    }
  }

  async #checkTrip(): Promise<void> {
    const tripId = this.#tripId
    if (!tripId || !this.#busId) return
    try {
      const trip = await this.buses.fetchActiveTrip(this.#busId)
      if (trip?.id !== tripId) await this.#endTracking(tripId)
    } catch (error) {
      if (isTripGone(error)) await this.#endTracking(tripId)
    }
  }
}

type Place = Omit<GpsPoint, 'clientPointId'>

interface StartOptions {
  readonly mayRequestPermission?: boolean
  /** The bus's position when the trip began. */
  readonly initialPoint?: Place | undefined
}

const refusals: readonly (string | undefined)[] = ['BAD_USER_INPUT', 'VALIDATION_ERROR', 'BAD_REQUEST']

const failureOf = (error: unknown) => ({error})

/** The server has no such trip for this user, and will not have it again. */
export const isTripGone = (error: unknown): boolean =>
  error instanceof ApiException &&
  !error.isNetwork &&
  ['FORBIDDEN', 'NOT_FOUND', 'FEATURE_NOT_ENABLED'].includes(error.code ?? '')
