import {type DimensionValue, View} from 'react-native'
import {Pulse} from '#/platform/pulse'
import {withOpacity} from '#/shell/theme/contrast'
import {useColors} from '#/shell/theme/useColors'

interface SkeletonBoxProps {
  /** As wide as there is room for unless told otherwise. */
  width?: DimensionValue
  /** As high as it is wide unless told otherwise. */
  height?: number
  radius?: number
}

/** A grey box in the place of content that is on its way. */
export function SkeletonBox({width = '100%', height, radius = 12}: SkeletonBoxProps) {
  const colors = useColors()
  return (
    <View
      style={{
        width,
        height,
        aspectRatio: height === undefined ? 1 : undefined,
        borderRadius: radius,
        overflow: 'hidden',
        backgroundColor: colors.mutedSurface,
      }}
    >
      <Pulse style={{flex: 1, backgroundColor: withOpacity(colors.mutedText, 0.12)}} />
    </View>
  )
}
