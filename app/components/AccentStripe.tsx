import {View} from 'react-native'
import {useColors} from '#/shell/theme/useColors'

/** Marks the one card among its like that counts now. */
export function AccentStripe() {
  const colors = useColors()
  return (
    <View
      style={{
        position: 'absolute',
        start: 0,
        top: 16,
        bottom: 16,
        width: 4,
        borderTopEndRadius: 4,
        borderBottomEndRadius: 4,
        backgroundColor: colors.brand,
      }}
    />
  )
}
