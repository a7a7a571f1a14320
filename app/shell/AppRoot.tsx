import {useLayoutEffect} from 'react'
import {StyleSheet, View} from 'react-native'
import {ErrorView} from '#/components/ErrorView'
import {FloatingCubit} from '#/components/floating/FloatingCubit'
import {SnackbarCubit} from '#/components/floating/snackbar'
import {ScreenSizeProvider} from '#/components/screenSize'
import {useBackSwipe} from '#/platform/back-swipe'
import {behind} from '#/platform/covered'
import {useDocument} from '#/platform/document'
import {pressListeners} from '#/platform/press'
import {SafeAreaProvider} from '#/platform/safe-area'
import {SystemBars} from '#/platform/system-bars'
import {Router} from '#/shell/router/Router'
import {RouterView} from '#/shell/router/RouterView'
import {useLoaded} from '#/shell/router/useLoaded'
import {service} from '#/shell/service'
import {TextsProvider, useTexts} from '#/shell/texts/useTexts'
import {ThemeProvider, useColors} from '#/shell/theme/useColors'
import {useHolderState} from '#/state/useHolder'

const floatingHost = async () => (await import('#/components/floating/FloatingHost')).FloatingHost

/** The whole program. What floats comes once the first page `isSeen`: nobody has pressed anything there before. */
export function AppRoot({isSeen}: {isSeen: boolean}) {
  // A phone that needs its memory takes the window away: nobody has given up the text that is typed there. In the next
  // window the sheets would stand over another page.
  useLayoutEffect(() => {
    return () => {
      const floating = service(FloatingCubit)
      for (const layer of floating.state.layers) floating.drop(layer)
    }
  }, [])
  return (
    <TextsProvider>
      <ThemeProvider>
        <ScreenSizeProvider>
          <Program isSeen={isSeen} />
        </ScreenSizeProvider>
      </ThemeProvider>
    </TextsProvider>
  )
}

/** The pages, and above them whatever floats. */
function Program({isSeen}: {isSeen: boolean}) {
  const colors = useColors()
  const {language, direction} = useTexts()
  const isDark = colors.brightness === 'dark'
  useDocument({
    language,
    direction,
    background: colors.page,
    focus: colors.asText(colors.brand),
    isDark,
  })
  const backSwipe = useBackSwipe(direction, () => service(Router).back())
  return (
    <SafeAreaProvider>
      <SystemBars ground={colors.surface} isDark={isDark} />
      {/* Browsers resolve `start` and `end` by the attribute, phones by the style. */}
      <View
        {...{dir: direction}}
        {...pressListeners}
        {...backSwipe}
        style={{flex: 1, direction, backgroundColor: colors.page}}
      >
        <Pages />
        {isSeen ? <Above /> : null}
      </View>
    </SafeAreaProvider>
  )
}

/** Sheets, menus and messages. Where they cannot be fetched, that is said as soon as there is something to show. */
function Above() {
  const {page} = useColors()
  const {part: FloatingHost, error, retry} = useLoaded(floatingHost)
  const {bar} = useHolderState(service(SnackbarCubit))
  const {layers} = useHolderState(service(FloatingCubit))
  const isNeeded = bar !== undefined || layers.length > 0
  // The fetch may have failed long ago, and there may be a network by now.
  useLayoutEffect(() => {
    if (isNeeded && error !== undefined) retry()
  }, [isNeeded])
  if (FloatingHost) return <FloatingHost />
  if (error === undefined || !isNeeded) return null
  return (
    <View style={{flex: 1, backgroundColor: page}}>
      <ErrorView error={error} onRetry={retry} />
    </View>
  )
}

function Pages() {
  const router = service(Router)
  const place = useHolderState(router, ({pages}) => pages.at(-1)?.key)
  const isBehind = useHolderState(service(FloatingCubit), ({layers}) =>
    layers.some(layer => layer.isOpen && layer.place === place),
  )
  return (
    <View {...(isBehind ? behind : {})} style={StyleSheet.absoluteFill}>
      <RouterView router={router} />
    </View>
  )
}
