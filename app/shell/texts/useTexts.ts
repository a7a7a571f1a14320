import {service} from '#/shell/service'
import {type Language, LanguageCubit, type TextKey, type TextTable} from '#/shell/texts/LanguageCubit'
import {lookUpText, type TextValues} from '#/shell/texts/translate'
import {useHolderState} from '#/state/useHolder'

export interface Texts {
  /** The text of a key in the current language. */
  readonly t: (key: TextKey, values?: TextValues) => string
  /** The text for one of the server's words; the word itself when there is none. */
  readonly word: (word: string) => string
  readonly language: Language
  readonly direction: 'rtl' | 'ltr'
}

const made = new WeakMap<TextTable, Texts>()

/** The interface's texts; the view redraws when the language changes. */
export function useTexts(): Texts {
  const {language, table} = useHolderState(service(LanguageCubit))
  let texts = made.get(table)
  if (!texts) {
    texts = {
      t: (key, values) => lookUpText(table, language, key, values) ?? key,
      word: word => lookUpText(table, language, word) ?? word,
      language,
      direction: language === 'ar' ? 'rtl' : 'ltr',
    }
    made.set(table, texts)
  }
  return texts
}
