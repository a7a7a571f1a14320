import {Platform} from 'react-native'
import {copyUnderName} from '#/platform/local-files'
import type {SaveToPhotoLibrary} from '#/platform/photo-library/saveToPhotoLibrary'

const album = 'Sudrin'

/** From Android 11 on every program may add pictures. */
const needsPermission = Platform.OS === 'ios' || Number(Platform.Version) < 30

export const saveToPhotoLibrary: SaveToPhotoLibrary = async (file, name) => {
  const {Album, Asset, requestPermissionsAsync} = await import('expo-media-library')
  if (needsPermission && !(await requestPermissionsAsync(true)).granted) {
    throw new Error('The photo library may not be used')
  }
  const copy = await copyUnderName(file, name)
  try {
    // iOS makes albums only for those who may also look at all the other photos.
    if (Platform.OS === 'ios') await Asset.create(copy.uri)
    else await Album.create(album, [copy.uri])
  } finally {
    copy.delete()
  }
}
