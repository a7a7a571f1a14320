import {Image} from 'expo-image'
import {StyleSheet, View} from 'react-native'
import type {PictureProps} from '#/platform/picture/PictureProps'

/** A picture, decoded at the size at which it is shown and kept on the device. */
export function Picture({source, cacheKey, fit = 'cover', label, onLoad, onError, style}: PictureProps) {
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
        style={StyleSheet.absoluteFill}
      />
    </View>
  )
}
