import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {swapIcon} from '#/icons/swapIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface TimetableSlotHeaderProps {
  title: string
  /** The number of lessons on all days; undefined while that is unknown. */
  slotCount: number | undefined
  /** Shows another section; absent where there is only one. */
  onSwitch?: (() => void) | undefined
}

/** The name of the timetable's section or teacher. */
export function TimetableSlotHeader({title, slotCount, onSwitch}: TimetableSlotHeaderProps) {
  const {t} = useTexts()
  const colors = useColors()
  const look = {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.medium,
    minHeight: 64,
    paddingHorizontal: space.large,
    paddingVertical: space.small,
    borderRadius: corners.larger,
    backgroundColor: colors.asFill(colors.brand),
  } as const
  const content = (
    <>
      <Icon icon={calendarDotsIcon} size={28} color={colors.onFill} />
      <View style={{flex: 1}}>
        <Text weight="bold" tone="onFill" numberOfLines={1}>
          {title}
        </Text>
        <Text variant="caption" tone="onFill">
          {slotCount === undefined ? '…' : t('Slot', {count: slotCount})}
        </Text>
      </View>
      {onSwitch ? <Icon icon={swapIcon} size={24} color={colors.onFill} /> : null}
    </>
  )
  if (!onSwitch) return <View style={look}>{content}</View>
  return (
    <Pressable label={`${t('Select Section')}, ${title}`} onPress={onSwitch} style={look}>
      {content}
    </Pressable>
  )
}
