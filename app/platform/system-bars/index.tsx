import {requireOptionalNativeModule} from 'expo'
import {useEffect} from 'react'
import {StatusBar} from 'react-native'
import type {SystemBarsProps} from '#/platform/system-bars/SystemBarsProps'

interface Phone {
  showButtonsOn: (ground: string, isDark: boolean) => Promise<void>
}

// Only Android phones have it.
const phone = requireOptionalNativeModule<Phone>('Phone')

/** Lets the phone's own signs be seen beside the program's pages: the clock above, and the buttons below. */
export function SystemBars({ground, isDark}: SystemBarsProps) {
  useEffect(() => {
    phone?.showButtonsOn(ground, isDark).catch(() => {})
  }, [ground, isDark])
  return <StatusBar barStyle={isDark ? 'light-content' : 'dark-content'} />
}
