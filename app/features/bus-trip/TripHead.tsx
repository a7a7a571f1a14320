import {View} from 'react-native'
import {Button} from '#/components/Button'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {isolatedName} from '#/components/format/isolatedText'
import {listText} from '#/components/format/listText'
import {useNow} from '#/components/format/useNow'
import {useTextScale} from '#/components/screenSize'
import {BusTripCubit} from '#/features/bus-trip/BusTripCubit'
import {leftOpen, type RouteStop} from '#/features/bus-trip/routeStops'
import {shownSpeedOf} from '#/features/bus-trip/runningTrip'
import {SchoolArrival, TripHeading} from '#/features/bus-trip/TripHeading'
import {UndoCountdown} from '#/features/bus-trip/UndoCountdown'
import {stopCircleIcon} from '#/icons/stopCircleIcon'
import {BusSpeedLabel} from '#/school/transport/BusSpeedLabel'
import {type BusTripRecord, isReturnTrip} from '#/school/transport/records'
import {mayOperateTrips} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

interface TripHeadProps {
  activeTrip: BusTripRecord
  /** The students with all recordings of their driver, also those that the school does not have yet. */
  recorded: readonly RouteStop[]
}

/** The trip's name, its arrival, its speed, and the button that ends it. */
export function TripHead({isSilent, ...running}: TripHeadProps & {isSilent: boolean}) {
  const {t} = useTexts()
  const colors = useColors()
  const now = useNow()
  const textScale = useTextScale()
  const state = useHolderState(useHolder(BusTripCubit))
  const {bus, schoolEtaSeconds, speedLimitKmh} = state
  const mayEnd = mayOperateTrips(useSession())
  return (
    <View
      style={{
        gap: space.tiny,
        paddingHorizontal: space.medium,
        paddingVertical: space.tight,
        borderRadius: corners.large,
        backgroundColor: colors.surface,
        boxShadow: '0 2px 8px #00000030',
      }}
    >
      <View style={[wrapped.medium, {rowGap: 0}]}>
        {/* Where letters are large, the button stands below instead of leaving room for single words. */}
        <View style={[beside.medium, {flex: 1, minWidth: 140 * textScale}]}>
          <TripHeading direction={running.activeTrip.direction} detail={bus?.name || t('Trip in progress')} />
        </View>
        {mayEnd ? (
          <View style={{marginStart: 'auto'}}>
            <EndTripButton {...running} />
          </View>
        ) : null}
      </View>
      <View style={[wrapped.medium, {rowGap: 0}]}>
        <View style={{flex: 1, minWidth: 150 * textScale}}>
          <SchoolArrival seconds={isSilent ? undefined : schoolEtaSeconds} />
        </View>
        <BusSpeedLabel speedKmh={shownSpeedOf(state, now)} limitKmh={speedLimitKmh} />
      </View>
    </View>
  )
}

/** So many names can be read in front of a full bus. */
const mostNames = 5

function EndTripButton({activeTrip, recorded}: TripHeadProps) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const trip = useHolder(BusTripCubit)
  const {onBus, notRecorded} = leftOpen(activeTrip.direction, recorded)
  const {status} = useLoads(trip, 'manifest')
  const isKnown = useHolderState(trip, () => trip.has('manifest'))
  const lineOf = (label: TextKey, stops: readonly RouteStop[]) => {
    if (stops.length === 0) return undefined
    const first = stops.slice(0, mostNames).map(({name}) => isolatedName(name))
    const names = t('transport.trips.namesAndMore', {
      names: listText(first, texts),
      count: stops.length - first.length,
    })
    return `${t(label)}: ${names}`
  }
  const end = async () => {
    // Students who have just got on are recorded before the trip ends.
    UndoCountdown.finishAll()
    const question = t(
      isReturnTrip(activeTrip)
        ? 'End this trip for ALL students? Live tracking stops and the trip cannot be resumed.'
        : 'End the pickup trip? All students still on the bus will be marked as arrived at school. Live tracking stops.',
    )
    const isMeant = await showConfirmDialog(page, {
      title: t('End Trip'),
      subject: isKnown ? lineOf('Still on the bus', onBus) : t('transport.trips.ridersUnknown'),
      message: [question, lineOf('Not recorded', notRecorded)].filter(Boolean).join('\n\n'),
      confirmLabel: t('End Trip'),
      isDestructive: true,
    })
    if (isMeant) await trip.endTrip()
  }
  return (
    <Button
      isDestructive
      height={44}
      icon={stopCircleIcon}
      label={t('End Trip')}
      // Before the students are known, the question would name nobody.
      isDisabled={!isKnown && status === 'loading'}
      onPress={end}
    />
  )
}
