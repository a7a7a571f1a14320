import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {showAppDatePicker} from '#/components/showAppDatePicker'
import {Text} from '#/components/Text'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

interface DayButtonProps {
  /** ISO texts, like what is picked. */
  value: string
  today: string
  onPick: (day: string) => void
}

/** The page's day; another one of the past can be picked. */
export function DayButton({value, today, onPick}: DayButtonProps) {
  const colors = useColors()
  const page = usePage()
  const pick = async () => {
    const day = await showAppDatePicker(page, {value, from: '2020-01-01', to: today})
    if (day && day !== value) onPick(day)
  }
  return (
    <Pressable
      onPress={() => void pick()}
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'center',
        gap: space.small,
        flexGrow: 1,
        minHeight: 52,
        paddingHorizontal: space.medium,
        borderRadius: corners.medium,
        backgroundColor: colors.asFill(colors.brand),
      }}
    >
      <Icon icon={calendarBlankIcon} size={20} color={colors.onFill} />
      <Text variant="label" tone="onFill" numberOfLines={1}>
        {value}
      </Text>
    </Pressable>
  )
}
