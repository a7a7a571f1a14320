const arabicDigits = /[\u0660-\u0669\u06f0-\u06f9]/g

/** Arabic-Indic and Persian digits as Western ones. */
export const westernDigits = (text: string) =>
  text.replace(arabicDigits, digit => String(digit.charCodeAt(0) & 0xf))

const countryCode = /^(\+|00)963\s*/

/** `0911000001`, however the number was typed: with spaces, in other digits, in international form. */
export const normalPhone = (phone: string) =>
  westernDigits(phone)
    .replace(/[\s()-]/g, '')
    .replace(countryCode, '0')

/** A text as people search for it: without case, vowel marks and the variants of Arabic letters. */
export const searchKey = (text: string) =>
  westernDigits(text)
    .toLowerCase()
    .replace(/[\u064b-\u0652\u0640]/g, '')
    .replace(/[أإآٱ]/g, 'ا')
    .replace(/ى/g, 'ي')
    .replace(/ة/g, 'ه')
    .replace(/\s+/g, ' ')
    .trim()

/** Whether each word of the search is in one of the texts. An empty search matches everything. */
export function matchesSearch(
  search: string | null | undefined,
  texts: readonly (string | null | undefined)[],
) {
  if (!search?.trim()) return true
  const apart = searchKey(texts.filter(Boolean).join(' '))
  // Some write "عبد الله" in one word.
  const text = `${apart} ${apart.replaceAll(' ', '')}`
  return searchKey(search)
    .replace(countryCode, '0')
    .split(' ')
    .every(word => text.includes(word))
}
