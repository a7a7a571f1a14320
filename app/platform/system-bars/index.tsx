import {requireOptionalNativeModule} from 'expo'
import {useEffect} from 'react'
import {StatusBar} from 'react-native'
import type {SystemBarsProps} from '#/platform/system-bars/SystemBarsProps'

interface Phone {
  showButtonsOn: (ground: string, isDark: boolean) => Promise<void>
}

// Only Android phones have it.
const phone = requireOptionalNativeModule<Phone>('Phone')

/** Gives the clock above the program's pages, and the phone's buttons below, a colour that can be seen. */
export function SystemBars({ground, isDark}: SystemBarsProps) {
  useEffect(() => {
    phone?.showButtonsOn(ground, isDark).catch(() => {})
  }, [ground, isDark])
  return <StatusBar barStyle={isDark ? 'light-content' : 'dark-content'} />
}
