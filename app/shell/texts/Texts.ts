import type en from '../../../assets/language/en.json'

export type Language = 'ar' | 'en'
export type TextKey = keyof typeof en
type TextValues = {readonly [name: string]: string | number}

/** A text, or its forms for one, two, a few and many things, and for none where figures would sound odd. */
type Entry = string | {readonly [form: string]: string}
export type TextTable = {readonly [key: string]: Entry}

/** One language's texts. A function that makes a text takes them as its last argument, and so follows it. */
export interface Texts {
  /** The text of a key with its values put in. With a `count`, the form that the language uses for so many. */
  readonly t: (key: TextKey, values?: TextValues) => string
  /** The text for one of the server's words or messages; the word itself when there is none. */
  readonly word: (word: string) => string
  readonly language: Language
  readonly direction: 'rtl' | 'ltr'
}

export function textsOf(language: Language, table: TextTable): Texts {
  const lookUp = (key: string, values: TextValues = {}): string => {
    const entry = table[key] ?? key
    const text =
      typeof entry === 'string'
        ? entry
        : (entry[formFor(Number(values.count), language)] ?? entry.other ?? key)
    return text.replace(/\{(\w+)\}/g, (placeholder, name: string) => String(values[name] ?? placeholder))
  }
  return {t: lookUp, word: lookUp, language, direction: language === 'ar' ? 'rtl' : 'ltr'}
}

function formFor(count: number, language: Language): string {
  if (count === 0) return 'zero'
  if (count === 1) return 'one'
  if (language === 'en') return 'other'
  if (count === 2) return 'two'
  const rest = count % 100
  if (rest >= 3 && rest <= 10) return 'few'
  return rest >= 11 ? 'many' : 'other'
}
