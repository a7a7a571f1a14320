import {ActivityIndicator} from 'react-native'
import {useColors} from '#/shell/theme/useColors'

export function Spinner({size = 24, color}: {size?: number; color?: string}) {
  const colors = useColors()
  return <ActivityIndicator size={size} color={color ?? colors.asText(colors.brand)} />
}
