import {formatHourMinute, parseSchoolTime} from '#/components/format/dates'
import {isolatedText} from '#/components/format/isolatedText'
import {BusLocationSharing} from '#/features/trip-tracking/BusLocationSharing'
import {RunningTripMarkerStore} from '#/features/trip-tracking/RunningTripMarkerStore'
import type {LocationReadiness} from '#/platform/geolocation/Geolocation'
import {BusRepository, type StartFix} from '#/school/transport/BusRepository'
import type {BusRecord, BusTripRecord} from '#/school/transport/records'
import {ApiException, AppException, leavesDoubt} from '#/session/AppException'
import {fullNameOf} from '#/session/fullNameOf'
import {service} from '#/shell/service'
import type {TextKey} from '#/shell/texts/Texts'
import {translate} from '#/shell/texts/translate'

const locationReadinessTexts = {
  unsupported: "Live location isn't available on this device. Start the trip from the bus's phone.",
  serviceDisabled: 'Turn on location services to start the trip.',
  permissionDenied: 'Allow location permission to start the trip.',
  reducedAccuracy: 'Turn on precise location for the app to start the trip.',
} as const satisfies {readonly [Readiness in Exclude<LocationReadiness, 'ok'>]: TextKey}

/** The colleague who has begun a trip, where that is one of its crew, and the time. */
export function startedAlreadyText({trip_templates}: BusRecord, trip: BusTripRecord): string {
  const crew = trip_templates.flatMap(({staff}) => staff)
  const starter = crew.find(({user_id}) => user_id === trip.started_by_user_id)?.user
  const start = parseSchoolTime(trip.started_at)
  const details = [starter && fullNameOf(starter), start && isolatedText(formatHourMinute(start))]
  return translate('transport.trips.startedAlready', {trip: details.filter(Boolean).join(' · ')})
}

/** Begins trips that this phone will record. */
export class TripStarter {
  constructor(
    private readonly repository = service(BusRepository),
    private readonly marker = service(RunningTripMarkerStore),
  ) {}

  /** Why this phone cannot start a trip of a bus, in words for the driver; undefined when it can. */
  async findObstacle(busId: string | undefined): Promise<string | undefined> {
    const readiness = await service(BusLocationSharing).checkReadiness()
    if (readiness !== 'ok') return translate(locationReadinessTexts[readiness])
    const trip = await this.#runningElsewhere(busId)
    return trip === undefined ? undefined : translate('transport.trips.deviceBusy', {trip})
  }

  /** The trip of another bus that this phone still records. */
  async #runningElsewhere(busId: string | undefined): Promise<string | undefined> {
    const marker = this.marker.read()
    if (!marker || marker.busId === busId) return undefined
    try {
      const {status} = await this.repository.getTrip(marker.tripId)
      if (status !== 'ENDED') return marker.label
    } catch (error) {
      if (!(error instanceof ApiException && error.isNotFound)) return undefined
    }
    await this.marker.clearIfTrip(marker.tripId)
    return undefined
  }

  async start(bus: BusRecord, templateId: string, fix: StartFix): Promise<BusTripRecord> {
    await this.marker.expectStart(fix.recordedAt)
    return this.repository.startTrip(templateId, fix).catch(error => this.#findStarted(bus, error))
  }

  /**
   * The trip that runs already, when one could not be started. By the time of its start this phone knows its own, whose
   * answer was lost. A colleague's is told as such.
   */
  async #findStarted(bus: BusRecord, error: unknown): Promise<BusTripRecord> {
    const trip = leavesDoubt(error) ? await this.repository.fetchActiveTrip(bus.id).catch(() => null) : null
    if (!trip) throw error
    if (this.marker.hasAskedFor(trip)) return trip
    throw new AppException(startedAlreadyText(bus, trip))
  }
}
