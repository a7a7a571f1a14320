import {File, Paths} from 'expo-file-system'
import {Platform} from 'react-native'
import type {SaveToPhotoLibrary} from '#/platform/photo-library/saveToPhotoLibrary'

const album = 'Sudrin'

/** From Android 11 on every program may add pictures. */
const needsPermission = Platform.OS === 'ios' || Number(Platform.Version) < 30

/**
 * An Android phone opens no address with a bracket in it, and with an apostrophe or the like it cannot tell a picture
 * from other files.
 */
const inAddress = (name: string) =>
  encodeURIComponent(name).replace(/[!'()*~]/g, sign => `%${sign.charCodeAt(0).toString(16)}`)

export const saveToPhotoLibrary: SaveToPhotoLibrary = async ({uri}, name) => {
  const {Album, Asset, requestPermissionsAsync} = await import('expo-media-library')
  if (needsPermission && !(await requestPermissionsAsync(true)).granted) {
    throw new Error('The photo library may not be used')
  }
  // The library takes a file's name from its address.
  const copy = new File(`${Paths.cache.uri}${inAddress(name)}`)
  await new File(uri).copy(copy, {overwrite: true})
  try {
    // iOS makes albums only for those who may also look at all the other photos.
    if (Platform.OS === 'ios') await Asset.create(copy.uri)
    else await Album.create(album, [copy.uri])
  } finally {
    copy.delete()
  }
}
