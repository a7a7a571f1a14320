import {nativeApplicationVersion, nativeBuildVersion} from 'expo-application'
import {manufacturer, modelName} from 'expo-device'
import {getLocales} from 'expo-localization'
import {Platform} from 'react-native'
import type {DeviceInformation} from '#/platform/device/DeviceInformation'

export const device: DeviceInformation = {
  name: [manufacturer, modelName].filter(Boolean).join(' ') || undefined,
  type: Platform.OS === 'ios' ? 'IOS' : 'ANDROID',
  version: nativeApplicationVersion ?? undefined,
  build: nativeBuildVersion ?? undefined,
  get languages() {
    return getLocales().map(locale => locale.languageTag)
  },
}
