import {Platform, Share} from 'react-native'
import {copyUnderName} from '#/platform/local-files'
import type {OpenWithPlatform} from '#/platform/open-file/openWithPlatform'

const allowReading = 1

export const openWithPlatform: OpenWithPlatform = async (file, {name, mimeType}) => {
  const copy = await copyUnderName(file, name)
  if (Platform.OS === 'ios') {
    await Share.share({url: copy.uri})
    return
  }
  const {startActivityAsync} = await import('expo-intent-launcher')
  await startActivityAsync('android.intent.action.VIEW', {
    data: copy.contentUri,
    type: mimeType,
    flags: allowReading,
  })
}
