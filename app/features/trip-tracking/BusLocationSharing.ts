import {distanceBetween} from '#/components/map/geodesy'
import type {GpsPoint} from '#/features/trip-tracking/GpsPoint'
import {geolocation} from '#/platform/geolocation'
import type {LocationReadiness, Position} from '#/platform/geolocation/Geolocation'
import {lifecycle} from '#/platform/lifecycle'
import {randomId} from '#/platform/random-id'
import {timeOfPosition} from '#/session/schoolNow'
import {reportError} from '#/shell/crashReporting'
import {translate} from '#/shell/texts/translate'

/** A bus that has hardly moved needs no new point, though some devices tell one all the same. */
const metresBetweenPoints = 10
const timeBetweenPoints = 6000

/** Tells the bus's positions, also while the screen is off. */
export class BusLocationSharing {
  #pointCallback: ((point: GpsPoint) => void) | undefined
  #stopSharing: (() => void) | undefined
  #watchdogTimer: ReturnType<typeof setInterval> | undefined
  #retryTimer: ReturnType<typeof setTimeout> | undefined
  #retryDelaySeconds = 2
  #silentTicks = 0
  /** Phones begin to share positions only while the program is on the screen: a failed start waits for that. */
  #reopenPending = false
  #lastPosition: Position | undefined
  /** The timer for a position that has come too soon after the last one. */
  #next: ReturnType<typeof setTimeout> | undefined

  constructor(
    private readonly device = geolocation,
    private readonly screen = lifecycle,
  ) {
    screen.listen(isInForeground => isInForeground && this.#reopenPending && this.#open())
  }

  async checkReadiness({mayRequestPermission = true} = {}): Promise<LocationReadiness> {
    try {
      return await this.device.readiness(mayRequestPermission)
    } catch {
      return 'unsupported'
    }
  }

  start(onPoint: (point: GpsPoint) => void): void {
    this.stop()
    this.#pointCallback = onPoint
    this.#silentTicks = 0
    this.#watchdogTimer = setInterval(() => this.#lookAfterSilence(), 20_000)
    this.#askOnce()
    this.#open()
  }

  stop(): void {
    this.#pointCallback = undefined
    this.#lastPosition = undefined
    this.#reopenPending = false
    this.#retryDelaySeconds = 2
    clearInterval(this.#watchdogTimer)
    clearTimeout(this.#next)
    this.#close()
  }

  #close(): void {
    clearTimeout(this.#retryTimer)
    this.#stopSharing?.()
    this.#stopSharing = undefined
  }

  #open(): void {
    this.#reopenPending = false
    this.#close()
    const notice = {
      title: translate('Bus trip in progress'),
      text: translate('Sharing the bus location — keep this on until the trip ends.'),
      channelName: translate('Bus location sharing'),
    }
    const onPosition = (position: Position) => {
      this.#retryDelaySeconds = 2
      this.#hear(position)
    }
    this.#stopSharing = this.device.share(notice, onPosition, error => this.#reopenAfter(error))
  }

  #reopenAfter(error: unknown): void {
    reportError(error, 'DriverGpsService', {details: {retryInSeconds: this.#retryDelaySeconds}})
    if (!this.screen.isInForeground) {
      // A sharing that is open may go on by itself.
      this.#reopenPending = true
      return
    }
    this.#close()
    this.#retryTimer = setTimeout(() => this.#open(), this.#retryDelaySeconds * 1000)
    this.#retryDelaySeconds = Math.min(this.#retryDelaySeconds * 2, 60)
  }

  /** After a minute without a position the device is asked for one. */
  #lookAfterSilence(): void {
    if (++this.#silentTicks < 3) return
    this.#silentTicks = 0
    this.#askOnce()
  }

  #askOnce(): void {
    // Without an answer the device is asked again in a minute.
    this.device.current().then(
      position => this.#take(position),
      () => {},
    )
  }

  /** Some devices tell positions more often than needed. The latest one counts: the bus may stay there. */
  #hear(position: Position): void {
    clearTimeout(this.#next)
    const last = this.#lastPosition
    if (last && distanceBetween(last, position) < metresBetweenPoints) return
    // Also when the device's clock has been put back.
    const passed = last ? Math.abs(position.time.getTime() - last.time.getTime()) : timeBetweenPoints
    if (passed >= timeBetweenPoints) this.#take(position)
    else this.#next = setTimeout(() => this.#take(position), timeBetweenPoints - passed)
  }

  #take(position: Position): void {
    const {time, latitude, longitude, speed, heading, accuracy} = position
    this.#silentTicks = 0
    clearTimeout(this.#next)
    const last = this.#lastPosition
    const isKnown =
      last?.time.getTime() === time.getTime() && last.latitude === latitude && last.longitude === longitude
    if (isKnown || !this.#pointCallback) return
    this.#lastPosition = position
    const [clientPointId, recordedAt] = [randomId(), timeOfPosition(time)]
    this.#pointCallback({clientPointId, latitude, longitude, recordedAt, speed, heading, accuracy})
  }
}
