import {changeLanguage} from '#/components/changeLanguage'
import type {IconShape} from '#/components/Icon'
import {showOptionSheet} from '#/components/showOptionSheet'
import {circleHalfIcon} from '#/icons/circleHalfIcon'
import {moonIcon} from '#/icons/moonIcon'
import {sunIcon} from '#/icons/sunIcon'
import {translateIcon} from '#/icons/translateIcon'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import type {Language, TextKey} from '#/shell/texts/Texts'
import {translate} from '#/shell/texts/translate'
import {type ThemeMode, ThemeModeCubit} from '#/shell/theme/ThemeModeCubit'
import type {PageScope} from '#/state/useHolder'

export const themeModes: {
  readonly [mode in ThemeMode]: {
    readonly icon: IconShape
    readonly title: TextKey
    readonly subtitle: TextKey
  }
} = {
  system: {icon: circleHalfIcon, title: 'System Default', subtitle: 'Follow your device setting'},
  light: {icon: sunIcon, title: 'Light Mode', subtitle: 'Always use the light theme'},
  dark: {icon: moonIcon, title: 'Dark Mode', subtitle: 'Always use the dark theme'},
}

export async function showThemeChooser(page: PageScope): Promise<void> {
  const theme = service(ThemeModeCubit)
  const mode = await showOptionSheet(page, {
    title: translate('Choose Theme'),
    options: (['system', 'light', 'dark'] as const).map(value => {
      const {icon, title, subtitle} = themeModes[value]
      return {value, icon, title: translate(title), subtitle: translate(subtitle)}
    }),
    selected: theme.state.mode,
  })
  if (mode) theme.setThemeMode(mode)
}

export async function showLanguageChooser(page: PageScope): Promise<void> {
  const language = await showOptionSheet<Language>(page, {
    title: translate('Choose Language'),
    options: [
      {value: 'ar', icon: translateIcon, title: translate('Arabic'), subtitle: 'العربية'},
      {value: 'en', icon: translateIcon, title: translate('English'), subtitle: 'English'},
    ],
    selected: service(LanguageCubit).state.language,
  })
  if (language) await changeLanguage(language)
}
