import {type BusOverviewRow, runningTripOf} from '#/school/transport/busOverviewRows'
import {isReturnTrip, type TripTemplateRecord} from '#/school/transport/records'
import type {TextKey} from '#/shell/texts/Texts'

export interface TripAction {
  readonly kind: 'follow' | 'start' | 'off'
  readonly label: TextKey
}

/** Whether a ride can be started or followed now. A bus is on one trip at a time. */
export function tripActionOf(row: BusOverviewRow, template: TripTemplateRecord): TripAction {
  const running = runningTripOf(row)
  const isPair = row.templates.length > 1
  const byKind = (single: TextKey, go: TextKey, back: TextKey) =>
    !isPair ? single : isReturnTrip(template) ? back : go
  if (running?.template_id === template.id) {
    const label = byKind('Follow the trip', 'transport.trips.followGo', 'transport.trips.followReturn')
    return {kind: 'follow', label}
  }
  if (!template.is_active) {
    const label = byKind(
      'transport.trips.inactive',
      'transport.trips.goStopped',
      'transport.trips.returnStopped',
    )
    return {kind: 'off', label}
  }
  if (row.bus.active_trip?.status === 'ACTIVE' && !running)
    return {kind: 'off', label: 'transport.trips.busBusy'}
  const label = byKind('Start a trip', 'transport.trips.startGo', 'transport.trips.startReturn')
  return {kind: running ? 'off' : 'start', label}
}
