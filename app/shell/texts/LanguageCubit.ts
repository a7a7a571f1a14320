import {device} from '#/platform/device'
import {preferences} from '#/platform/preferences'
import {type Language, type Texts, type TextTable, textsOf} from '#/shell/texts/Texts'
import {StateHolder} from '#/state/StateHolder'

const tables: {readonly [language in Language]: () => Promise<{default: TextTable}>} = {
  ar: () => import('../../../assets/language/ar.json'),
  en: () => import('../../../assets/language/en.json'),
}

const supported = ['ar', 'en'] as const

/** The interface's texts in its language; the choice outlives a restart. */
export class LanguageCubit extends StateHolder<Texts> {
  constructor() {
    super(textsOf('ar', {}))
  }

  /** At start: the saved language, else the device's, else Arabic. */
  async restore(): Promise<void> {
    const wanted = [preferences.get('locale'), device.languages[0]]
    const language = wanted.map(tag => supported.find(code => code === tag?.split(/[_-]/)[0])).find(Boolean)
    await this.#show(language ?? 'ar')
  }

  /** Resolves once every text on the screen is in the new language. */
  async setLanguage(language: Language): Promise<void> {
    if (language === this.state.language) return
    await this.#show(language)
    preferences.set('locale', language).catch(() => {})
  }

  /** The texts of one language, whichever the interface is in. */
  async textsIn(language: Language): Promise<Texts> {
    return textsOf(language, (await tables[language]()).default)
  }

  async #show(language: Language): Promise<void> {
    this.emit(await this.textsIn(language))
  }
}
