import type {ReactNode} from 'react'
import {View} from 'react-native'
import {Pressable} from '#/components/Pressable'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import type {StopOnMap} from '#/features/stop-order/StopOrderMap'
import {mapPinIcon} from '#/icons/mapPinIcon'
import {StopNumberBadge} from '#/school/transport/StopNumberBadge'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {beside} from '#/shell/theme/layouts'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

export const stopRowHeight = 56

interface StopOrderRowProps {
  stop: StopOnMap
  isSelected: boolean
  handle: ReactNode
  onPress: () => void
}

/** A student's stop, with the number that it has on the map. */
export function StopOrderRow({stop, isSelected, handle, onPress}: StopOrderRowProps) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <View
      style={{
        minHeight: stopRowHeight,
        flexDirection: 'row',
        alignItems: 'center',
        borderRadius: corners.medium,
        backgroundColor: isSelected ? withOpacity(colors.amber, tinted) : colors.surface,
      }}
    >
      <Pressable
        onPress={onPress}
        disabled={!stop.point}
        style={[beside.medium, {flex: 1, minHeight: 44, paddingStart: space.tiny}]}
      >
        <StopNumberBadge isFilled number={stop.number} color={stop.color} />
        <View style={{flex: 1}}>
          <Text weight="medium" numberOfLines={1}>
            {stop.name}
          </Text>
          {stop.point ? null : (
            <StatusChip icon={mapPinIcon} label={t('No location')} color={colors.error} isDense />
          )}
        </View>
      </Pressable>
      {handle}
    </View>
  )
}
