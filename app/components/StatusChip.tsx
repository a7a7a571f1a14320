import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {type ScreenSizeClass, useIsTextLarge, useScreenSize} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

const scales: {readonly [size in ScreenSizeClass]: number} = {phone: 1, tablet: 1.05, desktop: 1.1}

interface StatusChipProps {
  label: string
  /** A colour of the theme; the label takes its readable shade. */
  color: string
  icon?: IconShape
  /** For tight rows. */
  isDense?: boolean
  /** To be read from an arm's length. */
  isLarge?: boolean
}

/** A state in a word, on its colour. */
export function StatusChip({label, color, icon, isDense = false, isLarge = false}: StatusChipProps) {
  const colors = useColors()
  const scale = scales[useScreenSize()] * (isLarge ? 1.2 : 1)
  const content = colors.asText(color)
  const lines = useIsTextLarge() ? 2 : 1
  return (
    <View style={{flexDirection: 'row', maxWidth: '100%'}}>
      <View
        style={{
          flexDirection: 'row',
          alignItems: 'center',
          flexShrink: 1,
          gap: isDense ? space.hair : space.tiny,
          paddingHorizontal: isDense ? space.small : space.medium,
          paddingVertical: isDense ? space.hair : space.tiny,
          borderRadius: corners.round,
          backgroundColor: withOpacity(color, tinted),
        }}
      >
        {icon ? <Icon icon={icon} size={(isDense ? 12 : 14) * scale} color={content} /> : null}
        <View style={{flexShrink: 1}}>
          <Text size={(isDense ? 11 : 12) * scale} weight="medium" color={content} numberOfLines={lines}>
            {label}
          </Text>
        </View>
      </View>
    </View>
  )
}
