/*
 * Turns what the route was given into a query for trips, loads them into its own holder and lists
 * them. A press on a row opens that trip's timeline with the record itself, so the next screen has
 * something to draw before it loads.
 */
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {TripHistoryCubit} from '#/features/trip-history/TripHistoryCubit'
import {TripListRow} from '#/features/trip-history/TripListRow'
import {clockCounterClockwiseIcon} from '#/icons/clockCounterClockwiseIcon'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolder, useLoad} from '#/state/useHolder'

/** The trips of a bus, the latest first. */
export function TripHistoryScreen({extra}: ScreenProps<Pages['/supervisor/transport-trip/history']>) {
  const {t} = useTexts()
  const history = useHolder(TripHistoryCubit)
  // A bare id becomes {busId: id}, and no extra becomes an empty query. The subtitle is taken out
  // so that only the query reaches loadTrips; it heads this screen and becomes the timeline's
  // title.
  const {subtitle, ...of} = typeof extra === 'string' ? {busId: extra} : (extra ?? {})
  useLoad(() => history.loadTrips(of))
  return (
    <Screen title={t('History')} subtitle={subtitle}>
      <HolderList
        holder={history}
        part="trips"
        gap={space.small}
        rowHeight={100}
        empty={{icon: clockCounterClockwiseIcon, message: t('No trips yet')}}
        row={trip => (
          <TripListRow
            trip={trip}
            onPress={() =>
              service(Router).push('/supervisor/transport-trip/timeline', {trip, title: subtitle})
            }
          />
        )}
      />
    </Screen>
  )
}
