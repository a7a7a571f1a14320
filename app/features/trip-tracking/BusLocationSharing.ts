import {distanceBetween} from '#/components/map/geodesy'
import type {GpsPoint} from '#/features/trip-tracking/GpsPoint'
import {geolocation} from '#/platform/geolocation'
import type {LocationReadiness, Position} from '#/platform/geolocation/Geolocation'
import {lifecycle} from '#/platform/lifecycle'
import {randomId} from '#/platform/random-id'
import {reportError} from '#/shell/crashReporting'
import {translate} from '#/shell/texts/translate'

/** A bus that has hardly moved has nothing new to tell; devices differ in how often they tell it all the same. */
const metresBetweenPoints = 10
/** Six seconds, and a little less for clocks that are not quite even. */
const timeBetweenPoints = 5500

/** Where the bus is, again and again, also while the screen is off. */
export class BusLocationSharing {
  #onPoint: ((point: GpsPoint) => void) | undefined
  #stopSharing: (() => void) | undefined
  #watchdog: ReturnType<typeof setInterval> | undefined
  #retry: ReturnType<typeof setTimeout> | undefined
  #retrySeconds = 2
  #silentTicks = 0
  /** Phones begin to share only while the program is on the screen: what has failed out of sight waits for it. */
  #waitsForForeground = false
  #last: Position | undefined

  constructor(
    private readonly device = geolocation,
    private readonly screen = lifecycle,
  ) {
    screen.listen(isInForeground => isInForeground && this.#waitsForForeground && this.#open())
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
    this.#onPoint = onPoint
    this.#silentTicks = 0
    this.#watchdog = setInterval(() => this.#lookAfterSilence(), 20_000)
    this.#askOnce()
    this.#open()
  }

  stop(): void {
    this.#onPoint = undefined
    this.#last = undefined
    this.#waitsForForeground = false
    this.#retrySeconds = 2
    clearInterval(this.#watchdog)
    this.#close()
  }

  #close(): void {
    clearTimeout(this.#retry)
    this.#stopSharing?.()
    this.#stopSharing = undefined
  }

  #open(): void {
    this.#waitsForForeground = false
    this.#close()
    const notice = {
      title: translate('Bus trip in progress'),
      text: translate('Sharing the bus location — keep this on until the trip ends.'),
      channelName: translate('Bus location sharing'),
    }
    const onPosition = (position: Position) => {
      this.#retrySeconds = 2
      if (this.#hasMoved(position)) this.#take(position)
    }
    this.#stopSharing = this.device.share(notice, onPosition, error => this.#reopenAfter(error))
  }

  #reopenAfter(error: unknown): void {
    reportError(error, 'DriverGpsService', {details: {retryInSeconds: this.#retrySeconds}})
    if (!this.screen.isInForeground) {
      // What is open may go on by itself.
      this.#waitsForForeground = true
      return
    }
    this.#close()
    this.#retry = setTimeout(() => this.#open(), this.#retrySeconds * 1000)
    this.#retrySeconds = Math.min(this.#retrySeconds * 2, 60)
  }

  /** After a minute without a position the device is asked for one. */
  #lookAfterSilence(): void {
    if (++this.#silentTicks < 3) return
    this.#silentTicks = 0
    this.#askOnce()
  }

  #askOnce(): void {
    // Without an answer it is asked again in a minute.
    this.device.current().then(
      position => this.#take(position),
      () => {},
    )
  }

  #hasMoved(position: Position): boolean {
    const last = this.#last
    if (!last) return true
    // Also when the device's clock has been put back.
    const milliseconds = Math.abs(position.time.getTime() - last.time.getTime())
    return milliseconds >= timeBetweenPoints && distanceBetween(last, position) >= metresBetweenPoints
  }

  #take(position: Position): void {
    const {time, latitude, longitude, speed, heading, accuracy} = position
    this.#silentTicks = 0
    const last = this.#last
    const isKnown =
      last?.time.getTime() === time.getTime() && last.latitude === latitude && last.longitude === longitude
    if (isKnown || !this.#onPoint) return
    this.#last = position
    const clientPointId = randomId()
    this.#onPoint({clientPointId, latitude, longitude, recordedAt: time, speed, heading, accuracy})
  }
}
