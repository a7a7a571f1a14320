import {showAppSnackbar} from '#/components/floating/snackbar'
import {pickMapPoint} from '#/components/map/pickMapPoint'
import type {BusTripCubit} from '#/features/bus-trip/BusTripCubit'
import {showSimulationSetupSheet} from '#/features/bus-trip/showSimulationSetupSheet'
import {SchoolSettingsRepository} from '#/school/school-settings/SchoolSettingsRepository'
import {inStopOrder, isReturnTrip, pointForDirection} from '#/school/transport/records'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {runSingleFlight} from '#/state/runSingleFlight'
import type {PageScope} from '#/state/useHolder'

/** Asks for the bus's speed and position, and rehearses the selected trip. */
export const startTripSimulation = (page: PageScope, trip: BusTripCubit) =>
  runSingleFlight('trip-training', undefined, async () => {
    const {direction, schoolPoint, templateStudents} = trip.state
    const homes = templateStudents
      .map(student => pointForDirection(student, direction))
      .filter(point => !!point)
    const goal = isReturnTrip({direction}) ? undefined : schoolPoint
    if (homes.length === 0 && !goal) {
      const hint = translate('Add students with home locations (or set the school location) first')
      showAppSnackbar(hint, 'info', 4000)
      return
    }
    const speedKmh = await showSimulationSetupSheet(page)
    if (!speedKmh) return
    const startPoint = await pickMapPoint({
      startPoint: schoolPoint ?? homes[0],
      title: translate('Pick the bus starting point for the simulation'),
      saveLabel: translate('Start the simulation'),
    })
    if (!startPoint) return
    const rehearsal = {...readTrip(trip), startPoint, speedKmh}
    const distances = rehearsal.notifiesItself ? await fetchNotifyDistances() : {}
    void service(Router).push('/supervisor/transport-trip/simulation', {...rehearsal, ...distances})
  })

/** By now the trip's students have been loaded, also over a slow network. */
function readTrip({state}: BusTripCubit) {
  const {bus, templates, selectedTemplateId, direction, schoolPoint, templateStudents} = state
  return {
    title: templates.find(({id}) => id === selectedTemplateId)?.name ?? bus?.name ?? '',
    direction,
    students: inStopOrder(templateStudents),
    schoolPoint,
    notifiesItself: bus?.resolved_notify_mode === 'AUTO',
  }
}

/** How near the bus is when parents hear of it; without an answer the usual distance. */
async function fetchNotifyDistances() {
  try {
    const settings = await service(SchoolSettingsRepository).fetchSchoolSettings()
    return {
      notifyKm: settings.bus_auto_notify_km ?? undefined,
      notifyMinutes: settings.bus_auto_notify_minutes ?? undefined,
    }
  } catch {
    return {}
  }
}
