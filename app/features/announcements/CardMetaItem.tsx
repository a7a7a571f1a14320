import type {ReactNode} from 'react'
import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {Text} from '#/components/Text'
import {useColors} from '#/shell/theme/useColors'

interface CardMetaItemProps {
  icon: IconShape
  text: string
  color?: string
  isBold?: boolean
}

/** One fact about an announcement, beside others. */
export function CardMetaItem({icon, text, color, isBold = false}: CardMetaItemProps) {
  const colors = useColors()
  const shade = colors.asText(color ?? colors.mutedText)
  return (
    <View style={{flexDirection: 'row', alignItems: 'center', gap: 4, flexShrink: 1}}>
      <Icon icon={icon} size={14} color={shade} />
      <View style={{flexShrink: 1}}>
        <Text variant="caption" weight={isBold ? 'medium' : 'regular'} color={shade} numberOfLines={2}>
          {text}
        </Text>
      </View>
    </View>
  )
}

export const CardMetaItems = ({children}: {children: ReactNode}) => (
  <View style={{flexDirection: 'row', flexWrap: 'wrap', columnGap: 12, rowGap: 4}}>{children}</View>
)
