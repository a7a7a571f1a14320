import {createContext, type ReactNode, useContext} from 'react'
import {useColorScheme} from 'react-native'
import {service} from '#/shell/service'
import {type AppPalette, themes} from '#/shell/theme/AppPalette'
import {ThemeModeCubit} from '#/shell/theme/ThemeModeCubit'
import {useHolderState} from '#/state/useHolder'

const Current = createContext<AppPalette>(themes.light)

/** Follows the user's choice, or else the device's, once for the hundreds of views on a page. */
export function ThemeProvider({children}: {children: ReactNode}) {
  const {mode} = useHolderState(service(ThemeModeCubit))
  const device = useColorScheme()
  const brightness = mode === 'system' ? (device === 'dark' ? 'dark' : 'light') : mode
  return <Current value={themes[brightness]}>{children}</Current>
}

/** The colours of the present theme. */
export const useColors = (): AppPalette => useContext(Current)
