import {BadgeIcon, nameWithCount} from '#/components/BadgeIcon'
import {useTooltip} from '#/components/floating/useTooltip'
import type {IconShape} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {corners} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface CountButtonProps {
  icon: IconShape
  label: string
  /** How many new things wait on that page. */
  count: number
  onPress: () => void
  /** The colour of the button's ground; without it the button stands on the bar alone. */
  ground?: string
}

/** The way to a page where something may wait. */
export function CountButton({icon, label, count, onPress, ground = 'transparent'}: CountButtonProps) {
  const colors = useColors()
  return (
    <Pressable
      {...useTooltip(label)}
      label={nameWithCount(label, count)}
      onPress={onPress}
      style={{
        width: 44,
        height: 44,
        alignItems: 'center',
        justifyContent: 'center',
        borderRadius: corners.round,
        backgroundColor: ground,
      }}
    >
      <BadgeIcon icon={icon} size={22} color={colors.text} count={count} />
    </Pressable>
  )
}
