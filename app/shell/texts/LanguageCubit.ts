import {device} from '#/platform/device'
import {preferences} from '#/platform/preferences'
import {type Language, type Texts, type TextTable, textsOf} from '#/shell/texts/Texts'
import {StateHolder} from '#/state/StateHolder'

type Tables = {readonly [language in Language]: () => Promise<{default: TextTable}>}

const tables: Tables = {
  ar: () => import('../../../assets/language/ar.json'),
  en: () => import('../../../assets/language/en.json'),
}

/** The texts of the pages before the sign-in. */
const firstTables: Tables = {
  ar: () => import('../../../assets/language/ar.first.generated.json'),
  en: () => import('../../../assets/language/en.first.generated.json'),
}

const supported = ['ar', 'en'] as const

/** The language of a tag such as "en_GB", where the interface speaks it. */
const matchSupportedLocale = (tag: string | undefined): Language | undefined =>
  supported.find(code => code === tag?.split(/[_-]/)[0])

/** The interface's texts in its language; the choice outlives a restart. */
export class LanguageCubit extends StateHolder<Texts> {
  #isComplete = false

  constructor() {
    super(textsOf('ar', {}))
  }

  /** At start: the saved language, else the device's, else Arabic. The first page's texts have to do for now. */
  async restoreLocaleAndPreload(): Promise<void> {
    const saved = matchSupportedLocale(preferences.get('locale'))
    const language = saved ?? matchSupportedLocale(device.languages[0]) ?? 'ar'
    if (this.#isComplete) return
    // A call of `complete` meanwhile waits for the texts of this language.
    this.emit(textsOf(language, {}))
    const {default: first} = await firstTables[language]()
    if (!this.#isComplete) this.emit(textsOf(language, first))
  }

  /** Resolves once every text is at hand. */
  async complete(): Promise<void> {
    const {language} = this.state
    const texts = await this.textsIn(language)
    if (this.state.language !== language) return
    this.#isComplete = true
    this.emit(texts)
  }

  /** Resolves once every text on the screen is in the new language. */
  async setLanguage(language: Language): Promise<void> {
    if (language === this.state.language) return
    this.emit(await this.textsIn(language))
    preferences.set('locale', language).catch(() => {})
  }

  /** The texts of one language, whichever the interface is in. */
  async textsIn(language: Language): Promise<Texts> {
    return textsOf(language, (await tables[language]()).default)
  }
}
