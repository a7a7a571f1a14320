import {Image} from 'expo-image'
import {Dimensions, type ImageStyle, StyleSheet, View} from 'react-native'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import type {PictureProps} from '#/platform/picture/PictureProps'

/** A phone's gallery only offers pictures that the phone can show. */
export const canShow = async (_: LocalFile) => true

/** So many pixels take 64 MB. Phones end a program that draws much larger pictures. */
const mostPixels = 16_000_000

/** Laid out larger and scaled down again, so that more of the file is decoded. */
function placeOf(wanted: number): ImageStyle {
  if (wanted === 1) return StyleSheet.absoluteFill
  const {width, height, scale} = Dimensions.get('window')
  const enlarged = Math.min(wanted, Math.sqrt(mostPixels / (width * height)) / scale)
  const margin = `${50 * (1 - enlarged)}%` as const
  return {
    position: 'absolute',
    top: margin,
    bottom: margin,
    left: margin,
    right: margin,
    transform: [{scale: 1 / enlarged}],
  }
}

/** A picture, decoded at the size at which it is shown and kept on the device. */
export function Picture({
  source,
  cacheKey,
  fit = 'cover',
  enlarged = 1,
  label,
  onLoad,
  onError,
  style,
}: PictureProps) {
  return (
    <View style={[{overflow: 'hidden'}, style]}>
      <Image
        source={{uri: source, ...(cacheKey && {cacheKey})}}
        recyclingKey={cacheKey ?? source}
        contentFit={fit}
        accessible={Boolean(label)}
        {...(label && {accessibilityLabel: label})}
        onLoad={() => onLoad?.()}
        onError={() => onError?.()}
        style={placeOf(enlarged)}
      />
    </View>
  )
}
