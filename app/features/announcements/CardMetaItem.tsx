import type {ReactNode} from 'react'
import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {Text} from '#/components/Text'
import {namedView} from '#/platform/spoken'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface CardMetaItemProps {
  icon: IconShape
  text: string
  /** The text for a screen reader, where the icon tells others what the figure means. */
  spoken?: string
  color?: string
  isBold?: boolean
}

/** One fact about an announcement, beside others. */
export function CardMetaItem({icon, text, spoken, color, isBold = false}: CardMetaItemProps) {
  const colors = useColors()
  const shade = colors.asText(color ?? colors.mutedText)
  return (
    <View
      {...(spoken && {...namedView, role: 'img', 'aria-label': spoken})}
      style={[beside.tiny, {flexShrink: 1}]}
    >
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
  <View style={{flexDirection: 'row', flexWrap: 'wrap', columnGap: space.medium, rowGap: space.tiny}}>
    {children}
  </View>
)
