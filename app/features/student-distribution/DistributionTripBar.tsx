/*
 * Draws a bar that follows the trip in focus in StudentDistributionCubit. Without a focus it asks
 * the user to choose a trip; with one it names the trip and its bus, counts the students against
 * the seats, and offers to swap or clear the trip. The bar keeps no state of its own: both choose
 * buttons hand the page and the cubit to pickTripAndFocus, and the new focus comes back through
 * the cubit's state.
 */
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {RowText} from '#/components/RowText'
import {Text} from '#/components/Text'
import {
  type FocusedTrip,
  isOverCapacity,
  StudentDistributionCubit,
} from '#/features/student-distribution/StudentDistributionCubit'
import {pickTripAndFocus} from '#/features/student-distribution/showStudentOfMap'
import {handTapIcon} from '#/icons/handTapIcon'
import {pathIcon} from '#/icons/pathIcon'
import {swapIcon} from '#/icons/swapIcon'
import {xIcon} from '#/icons/xIcon'
import {busLabel} from '#/school/transport/records'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

/** The chosen trip with its free seats. */
export function DistributionTripBar() {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const map = useHolder(StudentDistributionCubit)
  const focus = useHolderState(map, state => state.focus)
  const choose = () => void pickTripAndFocus(page, map)
  return (
    <View
      style={{
        minHeight: 56,
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.small,
        paddingHorizontal: space.medium,
        paddingVertical: space.tiny,
        borderRadius: corners.larger,
        backgroundColor: colors.surface,
        boxShadow: '0 2px 8px #00000026',
      }}
    >
      <Icon icon={focus ? pathIcon : handTapIcon} size={22} color={colors.asText(colors.brand)} />
      {focus ? (
        <>
          <FocusedTripText focus={focus} />
          <IconButton icon={swapIcon} label={t('transport.dist.chooseTripCta')} onPress={choose} />
          <IconButton icon={xIcon} label={t('Cancel')} onPress={() => map.clearFocus()} />
        </>
      ) : (
        <RowText
          end={
            <Button look="tinted" height={44} label={t('transport.dist.chooseTripCta')} onPress={choose} />
          }
        >
          <Text variant="caption">{t('transport.dist.chooseTrip')}</Text>
        </RowText>
      )}
    </View>
  )
}

function FocusedTripText({focus}: {focus: FocusedTrip}) {
  const {t} = useTexts()
  // members stays undefined until the riders of the trip are loaded, so row can be drawn before
  // the count is known.
  const {row, members} = focus
  const {capacity} = row.bus
  // True only above the capacity: 30 students on 30 seats stay muted, 31 turn bold and red. It is
  // false while members is undefined or the bus has no capacity.
  const isFull = isOverCapacity(focus)
  // An empty set still counts as loaded and gives 0 students, while undefined falls through to the
  // dots below. The filter drops a missing or zero capacity together with its slash: 12 riders and
  // 30 seats give "12 students / 30", without a capacity just "12 students".
  const count =
    members && [t('{count} students', {count: members.size}), capacity].filter(Boolean).join(' / ')
  return (
    <View style={{flex: 1}}>
      <Text weight="bold" numberOfLines={1}>
        {row.templates[0].name}
      </Text>
      <Text variant="caption" numberOfLines={1}>
        {busLabel(row.bus)}
      </Text>
      <Text variant="caption" tone={isFull ? 'error' : 'muted'} weight={isFull ? 'bold' : 'regular'}>
        {count ?? '…'}
      </Text>
    </View>
  )
}
