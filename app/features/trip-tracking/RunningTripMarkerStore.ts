import {preferences} from '#/platform/preferences'
import {reportError} from '#/shell/crashReporting'

const key = 'device_running_trip'

/** The trip that was started on this device. */
interface RunningTripMarker {
  readonly tripId: string
  readonly busId: string
  /** The bus and the trip, as their users call them. */
  readonly label: string
}

/** Remembers it, so that the program finds back to it after a restart. */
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

  async clearIfTrip(tripId: string): Promise<void> {
    if (this.read()?.tripId === tripId) await preferences.remove(key).catch(report)
  }
}

const report = (error: unknown) => reportError(error, 'RunningTripMarkerStore')
