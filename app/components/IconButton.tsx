import {useTooltip} from '#/components/floating/useTooltip'
import {Icon, type IconShape} from '#/components/Icon'
import {Pressable, type PressableProps} from '#/components/Pressable'
import {useNameInRow} from '#/components/rowName'
import {corners, faded} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface IconButtonProps extends Pick<PressableProps, 'movesAway'> {
  icon: IconShape
  /** The button's name, for a screen reader and as a hint. */
  label: string
  onPress: () => void
  size?: number
  color?: string
  directional?: boolean
  isDisabled?: boolean
}

export function IconButton({
  icon,
  label,
  onPress,
  size = 22,
  color,
  directional,
  isDisabled,
  movesAway = false,
}: IconButtonProps) {
  const colors = useColors()
  return (
    <Pressable
      {...useTooltip(label)}
      label={useNameInRow(label)}
      onPress={onPress}
      movesAway={movesAway}
      disabled={isDisabled ?? false}
      style={[
        {width: 44, height: 44, borderRadius: corners.round, alignItems: 'center', justifyContent: 'center'},
        isDisabled && {opacity: faded},
      ]}
    >
      <Icon
        icon={icon}
        size={size}
        color={color ?? colors.asText(colors.mutedText)}
        directional={directional ?? false}
      />
    </Pressable>
  )
}
