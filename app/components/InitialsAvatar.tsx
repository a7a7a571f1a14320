import {View} from 'react-native'
import {useTextScale} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {nameInitials} from '#/session/nameInitials'
import {withOpacity} from '#/shell/theme/contrast'
import {tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface InitialsAvatarProps {
  name: string | null | undefined
  radius: number
  letters?: 1 | 2
}

/** A person without a photo. */
export function InitialsAvatar({name, radius, letters = 1}: InitialsAvatarProps) {
  const colors = useColors()
  // The circle does not grow with letters.
  const textScale = useTextScale()
  return (
    <View
      aria-hidden
      style={{
        width: 2 * radius,
        height: 2 * radius,
        borderRadius: radius,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: withOpacity(colors.brand, tinted),
      }}
    >
      <Text size={((letters === 2 ? 0.55 : 0.85) * radius) / textScale} weight="medium" tone="accent">
        {nameInitials(name ?? '', letters) || '?'}
      </Text>
    </View>
  )
}
