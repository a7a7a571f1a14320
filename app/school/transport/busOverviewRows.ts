import {normalizeArabicSearchText} from '#/components/format/normalizeArabicSearchText'
import type {BusTripsOverviewItems} from '#/school/transport/operations.generated'
import {pairTripTemplates, type TripPairEntry} from '#/school/transport/pairTripTemplates'

export type OverviewBus = BusTripsOverviewItems

export interface BusOverviewRow {
  readonly bus: OverviewBus
  readonly templates: TripPairEntry
}

/** Running trips come first, then those in use, by their time. */
export const buildBusOverviewRows = (buses: readonly OverviewBus[]): readonly BusOverviewRow[] =>
  buses.flatMap(rowsOf).sort(compareOverviewRows)

const rowsOf = (bus: OverviewBus): BusOverviewRow[] =>
  pairTripTemplates(bus.trip_templates).map(templates => ({bus, templates}))

/** The bus's trip, when it is one of this row's. */
export function runningTripOf({bus: {active_trip}, templates}: BusOverviewRow) {
  const isOwn = active_trip?.status === 'ACTIVE' && templates.some(({id}) => id === active_trip.template_id)
  return isOwn ? active_trip : undefined
}

export const isInUse = ({templates}: BusOverviewRow): boolean => templates.some(({is_active}) => is_active)

function compareOverviewRows(one: BusOverviewRow, other: BusOverviewRow): number {
  const keysOf = (row: BusOverviewRow) => {
    const times = row.templates.map(({scheduled_start_time}) => scheduled_start_time || '~')
    return [
      runningTripOf(row) ? 0 : 1,
      isInUse(row) ? 0 : 1,
      times.sort()[0]!,
      row.bus.name,
      row.templates[0].name,
    ]
  }
  const others = keysOf(other)
  for (const [place, key] of keysOf(one).entries()) {
    if (key !== others[place]) return key < others[place]! ? -1 : 1
  }
  return 0
}

/** Searches the names of buses and rides. */
export function filterOverviewRows(
  rows: readonly BusOverviewRow[],
  query: string,
): readonly BusOverviewRow[] {
  const words = normalizeArabicSearchText(query)
  return rows.filter(({bus, templates}) =>
    [bus, ...templates].some(({name}) => normalizeArabicSearchText(name).includes(words)),
  )
}

/** A ride home carries the students of the ride to school, so only one of them counts. */
export const vacantSeatsOf = ({bus, templates}: BusOverviewRow): number =>
  (bus.capacity ?? 0) - templates[0].students_count

/** Trips that are in use and not full, the emptiest first. */
export const tripsWithVacantSeats = (rows: readonly BusOverviewRow[]): readonly BusOverviewRow[] =>
  rows
    .filter(row => isInUse(row) && vacantSeatsOf(row) > 0)
    .sort((one, other) => vacantSeatsOf(other) - vacantSeatsOf(one))
