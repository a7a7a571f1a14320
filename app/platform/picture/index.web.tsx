import {StyleSheet, View} from 'react-native'
import type {PictureProps} from '#/platform/picture/PictureProps'

export function Picture({source, fit = 'cover', label = '', onLoad, onError, style}: PictureProps) {
  return (
    <View style={[{overflow: 'hidden'}, style]}>
      <img
        src={source}
        alt={label}
        loading="lazy"
        decoding="async"
        draggable={false}
        onLoad={onLoad}
        onError={onError}
        style={{...StyleSheet.absoluteFill, width: '100%', height: '100%', objectFit: fit}}
      />
    </View>
  )
}
