import {View} from 'react-native'
import {Text} from '#/components/Text'
import {withOpacity} from '#/shell/theme/contrast'
import {useColors} from '#/shell/theme/useColors'

/** A person without a photo. */
export function InitialsAvatar({name, radius}: {name: string | null | undefined; radius: number}) {
  const colors = useColors()
  const [initial] = name?.trim() ?? ''
  return (
    <View
      aria-hidden
      style={{
        width: 2 * radius,
        height: 2 * radius,
        borderRadius: radius,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: withOpacity(colors.brand, 0.15),
      }}
    >
      <Text size={0.85 * radius} weight="medium" tone="accent">
        {initial?.toUpperCase() ?? '?'}
      </Text>
    </View>
  )
}
