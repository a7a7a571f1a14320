import {useEffect} from 'react'
import {StatusBar, View} from 'react-native'
import {FloatingHost} from '#/components/floating/FloatingHost'
import {ScreenSizeProvider} from '#/components/screenSize'
import {useDocument} from '#/platform/document'
import {loadFonts} from '#/platform/fonts'
import {pressListeners} from '#/platform/press'
import {SafeAreaProvider} from '#/platform/safe-area'
import {Router} from '#/shell/router/Router'
import {RouterView} from '#/shell/router/RouterView'
import {service} from '#/shell/service'
import {TextsProvider, useTexts} from '#/shell/texts/useTexts'
import {ThemeProvider, useColors} from '#/shell/theme/useColors'

/** The whole program. */
export function AppRoot() {
  return (
    <TextsProvider>
      <ThemeProvider>
        <ScreenSizeProvider>
          <Program />
        </ScreenSizeProvider>
      </ThemeProvider>
    </TextsProvider>
  )
}

/** The pages, and above them whatever floats. */
function Program() {
  const colors = useColors()
  const {language, direction} = useTexts()
  useDocument({
    language,
    direction,
    background: colors.page,
    focus: colors.asText(colors.brand),
    isDark: colors.brightness === 'dark',
  })
  useEffect(() => {
    // The device's own font serves until these are here, and for good when they cannot be had.
    loadFonts(language).catch(() => {})
  }, [language])
  return (
    <SafeAreaProvider>
      <StatusBar barStyle={colors.brightness === 'dark' ? 'light-content' : 'dark-content'} />
      {/* Browsers resolve `start` and `end` by the attribute, phones by the style. */}
      <View
        {...{dir: direction}}
        {...pressListeners}
        style={{flex: 1, direction, backgroundColor: colors.page}}
      >
        <RouterView router={service(Router)} />
        <FloatingHost />
      </View>
    </SafeAreaProvider>
  )
}
