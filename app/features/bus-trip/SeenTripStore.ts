import type {BusRecord, TripManifestEntry} from '#/features/transport/records'
import {preferences} from '#/platform/preferences'
import {LogoutHooks} from '#/session/LogoutHooks'
import {reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'

const key = 'device_seen_trip'

interface SeenTrip {
  /** With the trip that it was on. */
  readonly bus: BusRecord
  readonly manifest: readonly TripManifestEntry[]
}

/** What the device has last shown of the trip that it records: where there is no network, its driver goes on with that. */
export class SeenTripStore {
  constructor() {
    service(LogoutHooks).add(() => void this.clear())
  }

  save(seen: SeenTrip): Promise<void> {
    return preferences.set(key, JSON.stringify(seen)).catch(report)
  }

  read(): SeenTrip | undefined {
    try {
      return JSON.parse(preferences.get(key) ?? 'null') ?? undefined
    } catch {
      return undefined
    }
  }

  clear(): Promise<void> {
    return preferences.remove(key).catch(report)
  }
}

const report = (error: unknown) => reportError(error, 'SeenTripStore')
