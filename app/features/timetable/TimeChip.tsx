import {isolatedText} from '#/components/format/isolatedText'
import {Pressable} from '#/components/Pressable'
import {useNameInRow} from '#/components/rowName'
import {Text} from '#/components/Text'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface TimeChipProps {
  /** HH:MM */
  time: string
  /** "Start" or "End" of its lesson, for a screen reader. */
  label: string
  onPress: () => void
}

/** A time that can be changed. */
export function TimeChip({time, label, onPress}: TimeChipProps) {
  const colors = useColors()
  const name = useNameInRow(`${label}, ${time}`)
  return (
    <Pressable
      label={name}
      onPress={onPress}
      style={{
        minWidth: 64,
        minHeight: 44,
        alignItems: 'center',
        justifyContent: 'center',
        paddingHorizontal: space.small,
        borderRadius: corners.medium,
        backgroundColor: withOpacity(colors.brand, tinted),
      }}
    >
      <Text variant="label" weight="bold" color={colors.asText(colors.brand)} numberOfLines={1} isRoomFixed>
        {isolatedText(time)}
      </Text>
    </Pressable>
  )
}
