import {View} from 'react-native'
import {Button} from '#/components/Button'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {useNow} from '#/components/format/useNow'
import {Icon} from '#/components/Icon'
import {Text} from '#/components/Text'
import {BusTripCubit} from '#/features/bus-trip/BusTripCubit'
import {etaTextOrNull} from '#/features/bus-trip/etaText'
import {shownSpeedOf} from '#/features/bus-trip/runningTrip'
import {UndoCountdown} from '#/features/bus-trip/UndoCountdown'
import {BusSpeedLabel} from '#/features/transport/BusSpeedLabel'
import {directionLook} from '#/features/transport/directionLook'
import {type BusTripRecord, isReturnTrip} from '#/features/transport/records'
import {stopCircleIcon} from '#/icons/stopCircleIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

/** Which trip it is, when it will be there, how fast it goes, and how it ends. */
export function TripHead({activeTrip}: {activeTrip: BusTripRecord}) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const now = useNow()
  const state = useHolderState(useHolder(BusTripCubit))
  const {bus, schoolEtaSeconds, speedLimitKmh} = state
  const eta = etaTextOrNull(schoolEtaSeconds, texts)?.toLowerCase()
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: 10,
        paddingHorizontal: 10,
        paddingVertical: 6,
        borderRadius: 16,
        backgroundColor: colors.surface,
        boxShadow: '0 2px 8px #00000030',
      }}
    >
      <Icon icon={directionLook(activeTrip).icon} size={28} color={colors.asText(colors.brand)} />
      <View style={{flex: 1}}>
        <Text variant="label" weight="bold">
          {t(isReturnTrip(activeTrip) ? 'On the way home' : 'On the way to school')}
        </Text>
        <Text variant="caption" tone="muted" numberOfLines={1}>
          {bus?.name || t('Trip in progress')}
        </Text>
        {eta ? (
          <Text variant="label" weight="bold" tone="accent" numberOfLines={2}>
            {t('School arrival in {dur}', {dur: eta})}
          </Text>
        ) : null}
      </View>
      <View style={{alignItems: 'flex-end', gap: 4}}>
        <EndTripButton isReturn={isReturnTrip(activeTrip)} />
        <BusSpeedLabel speedKmh={shownSpeedOf(state, now)} limitKmh={speedLimitKmh} />
      </View>
    </View>
  )
}

function EndTripButton({isReturn}: {isReturn: boolean}) {
  const {t} = useTexts()
  const page = usePage()
  const trip = useHolder(BusTripCubit)
  const end = async () => {
    // Nobody is left behind who has just got on.
    UndoCountdown.finishAll()
    const isMeant = await showConfirmDialog(page, {
      title: t('End Trip'),
      message: t(
        isReturn
          ? 'End this trip for ALL students? Live tracking stops and the trip cannot be resumed.'
          : 'End the pickup trip? All students still on the bus will be marked as arrived at school. Live tracking stops.',
      ),
      confirmLabel: t('End Trip'),
      isDestructive: true,
    })
    if (isMeant) await trip.endTrip()
  }
  return <Button isDestructive height={44} icon={stopCircleIcon} label={t('End Trip')} onPress={end} />
}
