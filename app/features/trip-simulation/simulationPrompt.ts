/*
 * Turns the state of a rehearsal into one message for the driver, or none. The checks stand in
 * order of precedence and the first match wins: a finished trip and a missing next stop come
 * before the phases that need a next stop, and the way to that stop is what remains.
 */
import {etaTextOrNull} from '#/features/bus-trip/etaText'
import {approachPrompt, atStopPrompt, nextStopPrompt, type StopPrompt} from '#/features/bus-trip/stopPrompts'
import type {TripSimulationConfig, TripSimulationState} from '#/features/trip-simulation/TripSimulationCubit'
import {flagIcon} from '#/icons/flagIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {playIcon} from '#/icons/playIcon'
import {isReturnTrip} from '#/school/transport/records'
import type {Texts} from '#/shell/texts/Texts'

/** The driver's next step, as on a real trip. */
export function simulationPrompt(
  {direction, notifiesItself}: TripSimulationConfig,
  {bus, stops, nextStopId, hasPassedStop, schoolEtaSeconds}: TripSimulationState,
  texts: Texts,
): StopPrompt | undefined {
  const {t} = texts
  const returns = isReturnTrip({direction})
  const next = stops.find(({studentUserId}) => studentUserId === nextStopId)
  if (!bus) return undefined
  if (bus.phase === 'finished') {
    return {
      icon: flagIcon,
      message: t(
        returns
          ? 'All students delivered — in a real trip, press End Trip now'
          : 'You arrived at the school — in a real trip, press End Trip and everyone aboard is recorded as arrived automatically',
      ),
    }
  }
  // With no stop left, a trip to school still has the school ahead; a way home has nothing to
  // announce until the run finishes.
  if (!next) {
    const trailing = etaTextOrNull(schoolEtaSeconds, texts)
    return returns
      ? undefined
      : {icon: graduationCapIcon, message: t('Next: {name}', {name: t('School')}), trailing}
  }
  if (bus.phase === 'holding') return atStopPrompt(direction, next.name, texts)
  if (bus.phase === 'approaching') {
    // The parents have not been told yet; this matters to the prompt only if the rehearsal does
    // not tell them by itself.
    const isUntold = next.status === (returns ? 'IN_BUS' : 'NOT_NOTIFIED')
    return approachPrompt(next.name, isUntold && !notifiesItself, texts)
  }
  // On a 4000 m road, 0.001 is the first 4 m, less than one half-second tick at 36 km/h. On a way
  // home the message stays between stops until one is passed.
  if (!hasPassedStop && (returns || bus.progress <= 0.001)) {
    return {
      icon: playIcon,
      message: t(
        returns
          ? 'The students are on the bus — deliver each one home'
          : 'Off you go! Follow the stop order on the map',
      ),
    }
  }
  return nextStopPrompt(next.name, next.etaSeconds, texts)
}
