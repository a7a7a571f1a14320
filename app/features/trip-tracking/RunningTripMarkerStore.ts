import {preferences} from '#/platform/preferences'
import type {BusRecord, BusTripRecord, TripManifestEntry} from '#/school/transport/records'
import {reportError} from '#/shell/crashReporting'

const key = 'device_running_trip'
const startKey = 'device_trip_start'
const seenKey = 'device_seen_trip'
const mostTries = 10

/** The trip that was started on this device. */
interface RunningTripMarker {
  readonly tripId: string
  readonly busId: string
  /** The names of the bus and the trip. */
  readonly label: string
}

/** The trip as the page last showed it. */
interface SeenTrip {
  /** With its trip. */
  readonly bus: BusRecord
  readonly manifest: readonly TripManifestEntry[]
}

/** Remembers the trip that this device records, so that the program goes on with it after a restart. */
export class RunningTripMarkerStore {
  async save({tripId: trip_id, busId: bus_id, label}: RunningTripMarker): Promise<void> {
    await preferences.set(key, JSON.stringify({trip_id, bus_id, label})).catch(report)
  }

  read(): RunningTripMarker | undefined {
    const text = preferences.get(key)
    if (text === undefined) return undefined
    try {
      const {trip_id: tripId, bus_id: busId, label} = JSON.parse(text)
      if (typeof tripId === 'string' && typeof busId === 'string') {
        return {tripId, busId, label: typeof label === 'string' ? label : ''}
      }
    } catch {}
    preferences.remove(key).catch(report)
    return undefined
  }

  /**
   * Call it before the request: the phone may end the program before the answer. Where answers are lost, a driver tries
   * several times, and the first request may have begun the trip.
   */
  async expectStart(recordedAt: Date): Promise<void> {
    const asked = [...this.#askedStarts, recordedAt.toISOString()].slice(-mostTries)
    await preferences.set(startKey, asked.join(' ')).catch(report)
  }

  /** Whether this device has asked for the trip, by the time of the position with which it began. */
  hasAskedFor({start_recorded_at}: Pick<BusTripRecord, 'start_recorded_at'>): boolean {
    return !!start_recorded_at && this.#askedStarts.some(asked => isSameStart(start_recorded_at, asked))
  }

  get #askedStarts(): readonly string[] {
    return preferences.get(startKey)?.split(' ') ?? []
  }

  async clearIfTrip(tripId: string): Promise<void> {
    if (this.read()?.tripId !== tripId) return
    await Promise.all([key, seenKey].map(key => preferences.remove(key).catch(report)))
  }

  /** Without a network, the driver goes on with this data. `SessionCubit` forgets it with its user. */
  async saveSeen(seen: SeenTrip): Promise<void> {
    await preferences.set(seenKey, JSON.stringify(seen)).catch(report)
  }

  /** Undefined for a bus that is not on this device's trip. */
  readSeen(busId = this.read()?.busId): SeenTrip | undefined {
    const marker = this.read()
    if (!marker || marker.busId !== busId) return undefined
    try {
      const seen: SeenTrip | null = JSON.parse(preferences.get(seenKey) ?? 'null')
      return seen?.bus.active_trip?.id === marker.tripId ? seen : undefined
    } catch {
      return undefined
    }
  }
}

/** Servers may store whole seconds. */
const isSameStart = (start_recorded_at: string, asked: string): boolean =>
  Math.abs(Date.parse(start_recorded_at) - Date.parse(asked)) < 1000

const report = (error: unknown) => reportError(error, 'RunningTripMarkerStore')
