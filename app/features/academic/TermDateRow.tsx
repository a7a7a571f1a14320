import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {Text} from '#/components/Text'
import {useColors} from '#/shell/theme/useColors'

interface TermDateRowProps {
  icon: IconShape
  label: string
  date: string
  /** Of the present term or year. */
  isCurrent: boolean
}

export function TermDateRow({icon, label, date, isCurrent}: TermDateRowProps) {
  const colors = useColors()
  return (
    <View style={{flex: 1, flexDirection: 'row', alignItems: 'center', gap: 8}}>
      <Icon icon={icon} size={20} color={colors.asText(isCurrent ? colors.brand : colors.mutedText)} />
      <View style={{flexShrink: 1}}>
        <Text variant="caption" tone="muted">
          {label}
        </Text>
        <Text variant="label">{date}</Text>
      </View>
    </View>
  )
}
