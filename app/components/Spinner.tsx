import {ActivityIndicator} from 'react-native'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

export function Spinner({size = 24, color}: {size?: number; color?: string}) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <ActivityIndicator
      // Phones know no `aria-label` here.
      accessibilityLabel={t('Please Wait')}
      size={size}
      color={color ?? colors.asText(colors.brand)}
    />
  )
}
