/** Keeps a phone number, a date, a code or a size in left-to-right order inside Arabic text, and each on one line. */
export const isolatedText = (text: string): string =>
  `\u2066${text.replace(/(\d-)(?=\d)/g, '$1\u2060')}\u2069`

/** Removes the invisible marks from a text that somebody has copied from such a page and pasted. */
export const withoutMarks = (text: string): string => text.replace(/[\u2060\u2066-\u2069]/g, '')

/** For texts that people wrote, with spaces in phone numbers: Arabic text would turn their parts around. */
export const withIsolatedPhones = (text: string): string =>
  text.replace(/(^|\D)([+0]\d[\d ]{6,}\d)/g, '$1\u2066$2\u2069')

/** Two dates or times, the earlier one first in Arabic text too. */
export function isolatedRangeText(first: string, second: string, separator = '→'): string {
  const range = `${first} ${separator} ${second}`
  // Over two lines of Arabic text, times are read in the wrong order, so they stay on one. Two dates may need two.
  return isolatedText(first.length > 5 ? range : range.replaceAll(' ', '\u2060\u00A0\u2060'))
}

/** The days from the first to the last; one day stands alone. */
export const isolatedDaysText = (first: string, last: string, separator?: string): string =>
  first === last ? isolatedText(first) : isolatedRangeText(first, last, separator)

/** Keeps a name together in a text of another language. */
export const isolatedName = (name: string): string => `\u2068${name}\u2069`

/** A file's name: in one with Arabic letters, "2027.csv" at its end would be turned around. */
export const fileNameText = (name: string): string =>
  name.replace(/^(.*[\u0590-\u08FF](?:.*\s)?)([^\s\u0590-\u08FF]+\.\w+)$/, '$1\u2066$2\u2069')
