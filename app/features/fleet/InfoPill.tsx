import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {Text} from '#/components/Text'
import {namedView} from '#/platform/spoken'
import {useColors} from '#/shell/theme/useColors'

interface InfoPillProps {
  icon: IconShape
  value: string
  /** What the icon stands for; a screen reader says it. */
  label: string
}

/** A figure of a bus or a ride, behind its icon. */
export function InfoPill({icon, value, label}: InfoPillProps) {
  const colors = useColors()
  return (
    <View
      {...namedView}
      role="img"
      aria-label={`${label}: ${value}`}
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: 4,
        paddingHorizontal: 10,
        paddingVertical: 4,
        borderRadius: 999,
        backgroundColor: colors.mutedSurface,
      }}
    >
      <Icon icon={icon} size={16} color={colors.asText(colors.mutedText)} />
      <Text variant="label">{value}</Text>
    </View>
  )
}
