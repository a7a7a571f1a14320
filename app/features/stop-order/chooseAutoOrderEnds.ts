import type {BusTripDirection} from '#/api/types.generated'
import {pickMapPoint} from '#/components/map/pickMapPoint'
import {showOptionSheet} from '#/components/showOptionSheet'
import type {RideEnds} from '#/features/stop-order/orderStopsAutomatically'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {houseIcon} from '#/icons/houseIcon'
import {magicWandIcon} from '#/icons/magicWandIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import type {MapPoint} from '#/platform/map/MapPoint'
import {isReturnTrip} from '#/school/transport/records'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

/** Asks for the start of the bus's way, or its end; undefined when that is left. */
export async function chooseAutoOrderEnds(
  page: PageScope,
  direction: BusTripDirection,
  school: MapPoint,
): Promise<RideEnds | undefined> {
  const returns = isReturnTrip({direction})
  const t = translate
  const choice = await showOptionSheet<'school' | 'noEnd' | 'map'>(page, {
    title: t(
      returns ? 'Where does the return trip end? (optional)' : 'Where does the bus start the going trip?',
    ),
    selected: 'school',
    options: [
      {value: 'school', icon: graduationCapIcon, title: t(returns ? 'At the school' : 'From the school')},
      ...(returns
        ? [{value: 'noEnd', icon: houseIcon, title: t('At the last student — no end point')} as const]
        : []),
      {value: 'map', icon: mapPinIcon, title: t('A point I pick on the map')},
    ],
    footnotes: [t(returns ? 'stopOrder.returnRoute' : 'stopOrder.goingRoute'), t('stopOrder.straightLines')],
    confirm: {icon: magicWandIcon, label: t('Order')},
  })
  if (choice === undefined) return undefined
  if (choice !== 'map') return {start: school, end: choice === 'school' ? school : undefined}
  const point = await pickMapPoint({
    startPoint: school,
    title: t(returns ? 'Where the trip ends' : 'Where the bus starts'),
    saveLabel: t('Order the students'),
  })
  return point && (returns ? {start: school, end: point} : {start: point, end: school})
}
