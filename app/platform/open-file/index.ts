import {File} from 'expo-file-system'
import {Platform, Share} from 'react-native'
import type {OpenWithPlatform} from '#/platform/open-file/openWithPlatform'

const allowReading = 1

export const openWithPlatform: OpenWithPlatform = async ({uri}, {mimeType}) => {
  if (Platform.OS === 'ios') {
    await Share.share({url: uri})
    return
  }
  const {startActivityAsync} = await import('expo-intent-launcher')
  await startActivityAsync('android.intent.action.VIEW', {
    data: new File(uri).contentUri,
    type: mimeType,
    flags: allowReading,
  })
}
