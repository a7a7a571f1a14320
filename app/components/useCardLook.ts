import type {ViewStyle} from 'react-native'
import {useColors} from '#/shell/theme/useColors'

/** The look that tells a card from the page below it; also for rows and choices that are more than a `SurfaceCard`. */
export function useCardLook(level = 0): ViewStyle {
  const colors = useColors()
  const tones = [colors.surface, colors.mutedSurface, colors.tint, colors.topBar]
  return {
    backgroundColor: tones[level] ?? colors.mutedSurface,
    ...(colors.brightness === 'light' && {
      borderWidth: 1,
      borderColor: colors.strongOutline,
      boxShadow: '0 1px 3px #0000000A',
    }),
  }
}
