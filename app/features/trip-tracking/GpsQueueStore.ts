/*
 * Keeps the unsent points and the state of the position filter in the preferences, each under its
 * own key and together with the id of its trip. Saving and clearing report a storage failure and
 * still resolve, so callers need not await or catch them. Loading checks the stored value and
 * clears one that it cannot use.
 */
import {type GpsPoint, readStoredPoint, storedFormOf} from '#/features/trip-tracking/GpsPoint'
import {preferences} from '#/platform/preferences'
import {reportError} from '#/shell/crashReporting'

const queueKey = 'driver_gps_queue'
const filterKey = 'driver_gps_filter_state'

/** How many points the device keeps: about 50 minutes of driving. */
export const queueLimit = 500

interface StoredRecord {
  readonly [key: string]: unknown
}

/** The track of a running trip on the device, until the server has it. */
export class GpsQueueStore {
  saveQueue(trip_id: string, points: readonly GpsPoint[]): Promise<void> {
    return save(queueKey, {trip_id, points: points.slice(-queueLimit).map(storedFormOf)})
  }

  loadQueue(): {readonly tripId: string; readonly points: readonly GpsPoint[]} | undefined {
    return load(queueKey, 'corrupt queue payload cleared', ({trip_id, points}) => {
      // Throwing hands the value to the catch in `load`, which reports and removes it.
      if (typeof trip_id !== 'string' || !Array.isArray(points)) throw new TypeError('No queue of a trip')
      return {tripId: trip_id, points: points.map(readStoredPoint).filter(point => point !== undefined)}
    })
  }

  clearQueue(): Promise<void> {
    return remove(queueKey)
  }

  saveFilterState(trip_id: string, state: StoredRecord): Promise<void> {
    return save(filterKey, {trip_id, state})
  }

  loadFilterState(): {readonly tripId: string; readonly state: StoredRecord} | undefined {
    return load(filterKey, 'corrupt filter state cleared', ({trip_id, state}) => {
      // `typeof null` is 'object' too, hence the extra test. The fields inside stay unchecked, and
      // are for the reader of the state to judge.
      if (typeof trip_id !== 'string' || typeof state !== 'object' || !state) {
        throw new TypeError('No state of a trip')
      }
      return {tripId: trip_id, state: state as StoredRecord}
    })
  }

  clearFilterState(): Promise<void> {
    return remove(filterKey)
  }
}

// Without storage the recording goes on: then only a restart loses unsent points.
const report = (error: unknown) => reportError(error, 'GpsQueueStore')
const save = (key: string, value: unknown) => preferences.set(key, JSON.stringify(value)).catch(report)
const remove = (key: string) => preferences.remove(key).catch(report)

function load<Value>(key: string, note: string, read: (stored: StoredRecord) => Value): Value | undefined {
  const text = preferences.get(key)
  if (!text) return undefined
  try {
    // A stored `null` parses well, but taking it apart in `read` throws, so it is cleared like
    // broken JSON.
    return read(JSON.parse(text))
  } catch (error) {
    reportError(error, 'GpsQueueStore', {details: {note}})
    // Not awaited, as loading is synchronous; `remove` catches its own failure.
    remove(key)
    return undefined
  }
}
