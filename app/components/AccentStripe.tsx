import {View} from 'react-native'
import {useColors} from '#/shell/theme/useColors'

/**
 * Marks the one card among its like that counts now; or, in a colour of its own, the kind of each card. `label` is its
 * text for a screen reader.
 */
export function AccentStripe({color, label}: {color?: string; label?: string}) {
  const colors = useColors()
  return (
    <View
      {...(label && {role: 'img', 'aria-label': label})}
      style={[stripe, {backgroundColor: color ?? colors.brand}]}
    />
  )
}

const stripe = {
  position: 'absolute',
  start: 0,
  top: 16,
  bottom: 16,
  width: 4,
  borderTopEndRadius: 4,
  borderBottomEndRadius: 4,
  // The stripe is nothing but its colour, also where people have set a few colours for all pages.
  forcedColorAdjust: 'none',
} as object
