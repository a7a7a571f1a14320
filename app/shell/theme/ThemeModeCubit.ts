import {preferences} from '#/platform/preferences'
import {StateHolder} from '#/state/StateHolder'

export type ThemeMode = 'system' | 'light' | 'dark'

interface AppSettingsState {
  readonly mode: ThemeMode
}

/** Whether the program follows the device's light or dark setting, or always uses one of them. */
export class ThemeModeCubit extends StateHolder<AppSettingsState> {
  constructor() {
    const stored = preferences.get('theme_mode')
    super({mode: stored === 'light' || stored === 'dark' ? stored : 'system'})
  }

  setThemeMode(mode: ThemeMode): void {
    if (mode === this.state.mode) return
    this.emit({mode})
    preferences.set('theme_mode', mode).catch(() => {})
  }

  toggle(): void {
    this.setThemeMode(this.state.mode === 'light' ? 'dark' : 'light')
  }
}
