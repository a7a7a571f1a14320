import {constants, idle, type Members} from './idle'

export type System = 'android' | 'ios'

/** How far its own bars reach over a program, at its head and its foot. */
export interface Bars {
  readonly top: number
  readonly bottom: number
  /** The buttons in the lower bar. */
  readonly buttons: string
}

interface Traits {
  readonly bars: Bars
  /** The system's names for fields that are typed into. */
  readonly textFields: readonly string[]
  /** The system's name for the module that animates. */
  readonly animator: string
  /** Modules that the other system lacks, or that answer in another way there. */
  readonly modules: Members
  /** The system's words for an unknown server, for one that does not answer, and for a broken line. */
  readonly networkWords: {
    readonly unknownServer: string
    readonly noServer: string
    readonly brokenLine: string
  }
  /** Modules of the other system. */
  readonly lacks: readonly string[]
}

const reactNativeVersion = {major: 0, minor: 0, patch: 0}

export const systems: {readonly [name in System]: Traits} = {
  android: {
    bars: {top: 24, bottom: 48, buttons: '◁ ○ □'},
    textFields: ['AndroidTextInput'],
    animator: 'NativeAnimatedModule',
    modules: {
      PlatformConstants: constants({Version: 26, reactNativeVersion}),
      DeviceEventManager: idle({}),
      IntentAndroid: idle({}),
      PermissionsAndroid: idle({}),
    },
    networkWords: {
      unknownServer: 'java.net.UnknownHostException: Unable to resolve host "school.example"',
      noServer: 'java.net.ConnectException: Failed to connect to school.example/192.0.2.1:443',
      brokenLine: 'java.io.IOException: unexpected end of stream on https://school.example/...',
    },
    lacks: [],
  },
  ios: {
    bars: {top: 59, bottom: 34, buttons: '━━━━━━━'},
    textFields: ['RCTSinglelineTextInputView', 'RCTMultilineTextInputView'],
    animator: 'NativeAnimatedTurboModule',
    modules: {
      PlatformConstants: constants({
        osVersion: '16.4',
        systemName: 'iOS',
        interfaceIdiom: 'phone',
        reactNativeVersion,
      }),
      LinkingManager: idle({}),
    },
    // In the phone's language.
    networkWords: {
      unknownServer: 'تعذر العثور على خادم باسم المضيف المحدد.',
      noServer: 'تعذر الاتصال بالخادم.',
      brokenLine: 'انقطع الاتصال بالشبكة.',
    },
    lacks: ['ExpoIntentLauncher', 'Phone'],
  },
}
