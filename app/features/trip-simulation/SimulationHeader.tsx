/*
 * Shows how far a rehearsed trip has come and lets the user pause or end it. It listens to the
 * cubit's whole state, so the time to the school, the first button and the bar below follow each
 * tick. Pausing goes to the cubit, while ending goes back through the router and calls nothing on
 * the cubit.
 */
import {View} from 'react-native'
import {IconButton} from '#/components/IconButton'
import {useTextScale} from '#/components/screenSize'
import {SchoolArrival, TripHeading} from '#/features/bus-trip/TripHeading'
import type {TripSimulationCubit} from '#/features/trip-simulation/TripSimulationCubit'
import {pauseIcon} from '#/icons/pauseIcon'
import {playIcon} from '#/icons/playIcon'
import {stopCircleIcon} from '#/icons/stopCircleIcon'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolderState} from '#/state/useHolder'

/** The progress of the rehearsal, with the buttons that pause and end it. */
export function SimulationHeader({trip}: {trip: TripSimulationCubit}) {
  const {t} = useTexts()
  const colors = useColors()
  // `bus` is undefined until the first road is known, and the bar then stands at 0. Later its
  // progress is a fraction: 0.25 gives a width of 25%.
  const {bus, isPaused, schoolEtaSeconds} = useHolderState(trip)
  // The heading's least width grows with the text, 140 at scale 1 and 210 at 1.5. `useTextScale`
  // is a hook although it is called within the markup, so it must stay outside any condition.
  return (
    <View
      style={{
        borderRadius: corners.large,
        overflow: 'hidden',
        backgroundColor: colors.surface,
        boxShadow: '0 2px 8px #00000030',
      }}
    >
      <View
        style={[wrapped.medium, {rowGap: 0, paddingHorizontal: space.medium, paddingVertical: space.tight}]}
      >
        <View style={[beside.medium, {flex: 1, minWidth: 140 * useTextScale()}]}>
          <TripHeading direction={trip.config.direction}>
            <SchoolArrival seconds={schoolEtaSeconds} />
          </TripHeading>
        </View>
        <IconButton
          icon={isPaused ? playIcon : pauseIcon}
          label={t(isPaused ? 'Resume simulation' : 'Pause simulation')}
          color={colors.asText(colors.brand)}
          onPress={() => trip.togglePause()}
        />
        <IconButton
          icon={stopCircleIcon}
          label={t('End simulation')}
          color={colors.asText(colors.error)}
          onPress={() => service(Router).back()}
        />
      </View>
      <View aria-hidden style={{height: 4, backgroundColor: colors.track}}>
        <View style={{height: 4, width: `${(bus?.progress ?? 0) * 100}%`, backgroundColor: colors.brand}} />
      </View>
    </View>
  )
}
