import {useTooltip} from '#/components/floating/useTooltip'
import {Icon, type IconShape} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface InfoPillProps {
  icon: IconShape
  value: string
  /** The meaning of the icon: a tap shows it, and a screen reader says it. */
  label: string
}

/** A figure of a bus or a ride, behind its icon. */
export function InfoPill({icon, value, label}: InfoPillProps) {
  const colors = useColors()
  return (
    <Pressable
      {...useTooltip(label, {onTap: true})}
      role="img"
      label={`${label}: ${value}`}
      // The hint says no more than the label, and a keyboard need not stop here.
      tabIndex={-1}
      hitSlop={{top: 10, bottom: 10}}
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.tiny,
        paddingHorizontal: space.small,
        paddingVertical: space.tiny,
        borderRadius: corners.round,
        backgroundColor: colors.mutedSurface,
      }}
    >
      <Icon icon={icon} size={16} color={colors.asText(colors.mutedText)} />
      <Text variant="label">{value}</Text>
    </Pressable>
  )
}
