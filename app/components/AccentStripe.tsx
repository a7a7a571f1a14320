import {View} from 'react-native'
import {useColors} from '#/shell/theme/useColors'

/**
 * Marks the one card among its like that counts now; or, in a colour of its own, what sort each card is of.
 * `label` says so to those who hear it.
 */
export function AccentStripe({color, label}: {color?: string; label?: string}) {
  const colors = useColors()
  return (
    <View
      {...(label && {role: 'img', 'aria-label': label})}
      style={{
        position: 'absolute',
        start: 0,
        top: 16,
        bottom: 16,
        width: 4,
        borderTopEndRadius: 4,
        borderBottomEndRadius: 4,
        backgroundColor: color ?? colors.brand,
      }}
    />
  )
}
