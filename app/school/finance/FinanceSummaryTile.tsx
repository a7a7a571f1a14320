import {View} from 'react-native'
import {FittingText} from '#/components/FittingText'
import {formatAmount} from '#/components/format/formatAmount'
import {Icon, type IconShape} from '#/components/Icon'
import {useTextScale} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space} from '#/shell/theme/measures'

interface FinanceSummaryTileProps {
  label: string
  /** Undefined while the sum is not known: no other stands in its place. */
  amount: number | undefined
  icon: IconShape
  color: string
}

/** In points: the width of a sum where two tiles stand side by side on a small phone. */
const room = 132

/** One sum of a summary, on a tint of its colour; several stand side by side. */
export function FinanceSummaryTile({label, amount, icon, color}: FinanceSummaryTileProps) {
  const texts = useTexts()
  const textScale = useTextScale()
  return (
    <View
      style={{
        flex: 1,
        minWidth: (room + 24) * textScale,
        overflow: 'hidden',
        padding: space.medium,
        borderRadius: corners.large,
        backgroundColor: withOpacity(color, 0.2),
      }}
    >
      <View style={{position: 'absolute', top: 4, end: 4, opacity: 0.25}}>
        <Icon icon={icon} size={40} color={color} look="fill" />
      </View>
      <Text variant="caption">{label}</Text>
      <FittingText weight="bold" size={17} room={room * textScale} text={formatAmount(amount, texts)} />
    </View>
  )
}
