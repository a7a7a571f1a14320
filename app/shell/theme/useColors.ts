import {useColorScheme} from 'react-native'
import {service} from '#/shell/service'
import {type Colors, themes} from '#/shell/theme/colors'
import {ThemeModeCubit} from '#/shell/theme/ThemeModeCubit'
import {useHolderState} from '#/state/useHolder'

/** The colours of the theme that the user or the device has chosen. */
export function useColors(): Colors {
  const {mode} = useHolderState(service(ThemeModeCubit))
  const device = useColorScheme()
  return themes[mode === 'system' ? (device === 'dark' ? 'dark' : 'light') : mode]
}
