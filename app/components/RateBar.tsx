import {View} from 'react-native'
import {corners} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** A rate of 100 fills it. */
export function RateBar({rate, color}: {rate: number; color: string}) {
  const colors = useColors()
  const width = `${Math.min(Math.max(rate, 0), 100)}%` as const
  return (
    <View
      aria-hidden
      style={{height: 6, borderRadius: corners.round, overflow: 'hidden', backgroundColor: colors.track}}
    >
      <View style={{width, height: 6, borderRadius: corners.round, backgroundColor: color}} />
    </View>
  )
}
