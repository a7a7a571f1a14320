/*
 * Opens a dialog that sorts the stops of a rehearsal into arrived, absent and not recorded, with a
 * count for each. It works on the stops handed over and not on the cubit, so what is recorded
 * later does not change the figures.
 */
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {openDialog} from '#/components/floating/openSheet'
import {Icon} from '#/components/Icon'
import {Text} from '#/components/Text'
import type {SimulatedStop} from '#/features/trip-simulation/TripSimulationCubit'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {questionIcon} from '#/icons/questionIcon'
import {userMinusIcon} from '#/icons/userMinusIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

/** The recordings of a rehearsed trip. */
export const showSimulationSummary = (page: PageScope, stops: readonly SimulatedStop[]): Promise<unknown> =>
  openDialog(page, close => <SimulationSummary stops={stops} onClose={close} />)

function SimulationSummary({stops, onClose}: {stops: readonly SimulatedStop[]; onClose: () => void}) {
  const {t} = useTexts()
  const colors = useColors()
  const count = (...statuses: SimulatedStop['status'][]) =>
    stops.filter(({status}) => statuses.includes(status)).length
  const arrived = count('ARRIVED')
  const absent = count('NO_SHOW', 'NOT_COMING')
  // The third count is what the other two leave, so the three add up to the number of stops, and
  // any other status, such as `IN_BUS` on a way home, falls there. With ARRIVED, NOT_COMING,
  // NO_SHOW and NOT_NOTIFIED the lines read 1, 2 and 1.
  const lines = [
    [checkCircleIcon, colors.success, t('Arrived: {n}', {n: arrived})],
    [userMinusIcon, colors.error, t('Absent / no-show: {n}', {n: absent})],
    [questionIcon, colors.mutedText, t('Not recorded: {n}', {n: stops.length - arrived - absent})],
  ] as const
  return (
    <View style={stacked.large}>
      <Text role="heading" variant="title">
        {t('Simulation summary')}
      </Text>
      <View style={stacked.small}>
        {lines.map(([icon, color, text]) => (
          <View key={text} style={beside.small}>
            <Icon icon={icon} size={20} color={colors.asText(color)} />
            <Text grow>{text}</Text>
          </View>
        ))}
      </View>
      <Button isWide label={t('Confirm')} onPress={() => onClose()} />
    </View>
  )
}
