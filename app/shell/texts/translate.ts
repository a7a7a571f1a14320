import {service} from '#/shell/service'
import {type Language, LanguageCubit, type TextKey, type TextTable} from '#/shell/texts/LanguageCubit'

export type TextValues = {readonly [name: string]: string | number}

/** The text of a key with its values put in. With a `count`, the form that the language uses for so many. */
export function lookUpText(
  table: TextTable,
  language: Language,
  key: string,
  values: TextValues = {},
): string | undefined {
  const entry = table[key]
  if (entry === undefined) return undefined
  const text =
    typeof entry === 'string' ? entry : (entry[formFor(Number(values.count), language)] ?? entry.other)
  return text?.replace(/\{(\w+)\}/g, (placeholder, name: string) => String(values[name] ?? placeholder))
}

function formFor(count: number, language: Language): string {
  if (count === 1) return 'one'
  if (language === 'en') return 'other'
  if (count === 2) return 'two'
  const rest = count % 100
  if (rest >= 3 && rest <= 10) return 'few'
  return rest >= 11 ? 'many' : 'other'
}

/** The text in the current language; for code that draws nothing. Views take it from `useTexts`. */
export function translate(key: TextKey, values?: TextValues): string {
  const {table, language} = service(LanguageCubit).state
  return lookUpText(table, language, key, values) ?? key
}

/** The text for one of the server's words or messages; the word itself when the table has none. */
export function translateWord(word: string): string {
  const {table, language} = service(LanguageCubit).state
  return lookUpText(table, language, word) ?? word
}
