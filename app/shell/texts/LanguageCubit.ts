import {device} from '#/platform/device'
import {preferences} from '#/platform/preferences'
import {StateHolder} from '#/state/StateHolder'
import type en from '../../../assets/language/en.json'

export type Language = 'ar' | 'en'
export type TextKey = keyof typeof en

/** A text, or its forms for one, two, a few and many things. */
type Entry = string | {readonly [form: string]: string}
export type TextTable = {readonly [key: string]: Entry}

const tables: {readonly [language in Language]: () => Promise<{default: TextTable}>} = {
  ar: () => import('../../../assets/language/ar.json'),
  en: () => import('../../../assets/language/en.json'),
}

interface LanguageState {
  readonly language: Language
  readonly table: TextTable
}

const supported = ['ar', 'en'] as const

/** The interface's language with its texts; the choice outlives a restart. */
export class LanguageCubit extends StateHolder<LanguageState> {
  constructor() {
    super({language: 'ar', table: {}})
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

  async #show(language: Language): Promise<void> {
    const table = (await tables[language]()).default
    this.emit({language, table})
  }
}
