import {StyleSheet, View} from 'react-native'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import type {PictureProps} from '#/platform/picture/PictureProps'

/** Whether the browser can show a picture that somebody has chosen: not all read what an iPhone takes. */
export async function canShow({uri}: LocalFile): Promise<boolean> {
  const picture = new Image()
  picture.src = uri
  return picture.decode().then(
    () => true,
    () => false,
  )
}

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
