import {type ReactNode, useState} from 'react'
import {StyleSheet, View} from 'react-native'
import {covered} from '#/platform/covered'
import {ShownProvider, useIsShown} from '#/shell/router/shown'

/**
 * One of several views that take turns in the same place. It is made when first shown, and keeps its state and scroll
 * position while another one is.
 */
export function KeptView({isShown, children}: {isShown: boolean; children: ReactNode}) {
  const isPageShown = useIsShown()
  const [isMade, setIsMade] = useState(isShown)
  if (isShown && !isMade) setIsMade(true)
  if (!isMade) return null
  return (
    <View {...(isShown ? {} : covered)} style={[StyleSheet.absoluteFill, !isShown && covered.style]}>
      <ShownProvider value={isPageShown && isShown}>{children}</ShownProvider>
    </View>
  )
}
