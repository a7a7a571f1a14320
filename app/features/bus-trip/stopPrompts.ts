import type {BusTripDirection} from '#/api/types.generated'
import {isolatedName} from '#/components/format/isolatedText'
import type {IconShape} from '#/components/Icon'
import {distanceBetween} from '#/components/map/geodesy'
import {etaTextOrNull} from '#/features/bus-trip/etaText'
import {nextPendingStop, nextToRecord, type RouteStop} from '#/features/bus-trip/routeStops'
import {bellRingingIcon} from '#/icons/bellRingingIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {handPalmIcon} from '#/icons/handPalmIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import {pathIcon} from '#/icons/pathIcon'
import {userCheckIcon} from '#/icons/userCheckIcon'
import type {MapPoint} from '#/platform/map/MapPoint'
import {isReturnTrip} from '#/school/transport/records'
import type {Texts} from '#/shell/texts/Texts'

/** The driver's one next step. */
export interface StopPrompt {
  readonly icon: IconShape
  readonly message: string
  /** The time at which he will be there. */
  readonly trailing?: string | undefined
}

/** In metres, as the bird flies. */
export const stopped = 80
export const near = 300

interface TripUnderWay {
  readonly direction: BusTripDirection
  readonly route: readonly RouteStop[]
  readonly bus: MapPoint
  /** Parents hear of the bus by themselves. */
  readonly notifiesItself: boolean
  readonly schoolEtaSeconds: number | undefined
}

export function pickStopPrompt(trip: TripUnderWay, texts: Texts): StopPrompt | undefined {
  const {direction, route, bus, notifiesItself, schoolEtaSeconds} = trip
  const goesHome = isReturnTrip({direction})
  if (goesHome && route.some(({status}) => status === 'NOT_NOTIFIED')) return recordAllPrompt(texts)
  const target = nextPendingStop(direction, route)
  if (!target) {
    // Students whose home is not on the map must not be left behind.
    const other = nextToRecord(direction, route)
    if (other) return nextStopPrompt(other.name, undefined, texts)
    return goesHome ? undefined : headToSchoolPrompt(schoolEtaSeconds, texts)
  }
  // Between opposite ends of the earth there is no distance.
  const distance = distanceBetween(bus, target.point) || 0
  if (distance <= stopped) return atStopPrompt(direction, target.name, texts)
  if (distance > near) return nextStopPrompt(target.name, target.etaSeconds, texts)
  const isUntold = target.status === (goesHome ? 'IN_BUS' : 'NOT_NOTIFIED')
  return approachPrompt(target.name, isUntold && !notifiesItself, texts)
}

const recordAllPrompt = ({t}: Texts): StopPrompt => ({
  icon: userCheckIcon,
  message: t('Record each student before departure: boarded or not coming'),
})

const headToSchoolPrompt = (etaSeconds: number | undefined, texts: Texts): StopPrompt => ({
  icon: graduationCapIcon,
  message: texts.t('Head to the school to finish the trip'),
  trailing: etaTextOrNull(etaSeconds, texts),
})

export const atStopPrompt = (direction: BusTripDirection, name: string, {t}: Texts): StopPrompt => ({
  icon: handPalmIcon,
  message: t(
    isReturnTrip({direction})
      ? "Stopped at {name}'s home — record the drop-off"
      : 'Stopped at {name} — record: boarded or no-show',
    {name: isolatedName(name)},
  ),
})

export const approachPrompt = (name: string, isAlertDue: boolean, {t}: Texts): StopPrompt =>
  isAlertDue
    ? {
        icon: bellRingingIcon,
        message: t("Approaching {name}'s home — send the parent an alert", {name: isolatedName(name)}),
      }
    : {icon: mapPinIcon, message: t('Get ready to stop at {name}', {name: isolatedName(name)})}

export const nextStopPrompt = (name: string, etaSeconds: number | undefined, texts: Texts): StopPrompt => ({
  icon: pathIcon,
  message: texts.t('Next: {name}', {name: isolatedName(name)}),
  trailing: etaTextOrNull(etaSeconds, texts),
})
