import {translate} from '#/shell/texts/translate'

/** Arabic-Indic and Persian digits as the ones that the school service reads. */
export const toAsciiDigits = (text: string): string =>
  text.replace(/[\u0660-\u0669\u06F0-\u06F9]/g, digit => String(digit.charCodeAt(0) & 15))

export const normalizePhoneDigits = (text: string): string =>
  toAsciiDigits(text.trim()).replace(/[\s\-()]/g, '')

export const phoneIsValid = (text: string): boolean => /^09\d{8}$/.test(normalizePhoneDigits(text))

/** What is wrong with a phone number that was typed; undefined when nothing is. */
export function isValidPhone(text: string | undefined): string | undefined {
  if (!text?.trim()) return translate('Phone is required')
  return phoneIsValid(text) ? undefined : translate('Phone must start with 09 and be 10 digits')
}

const digitsOf = (text: string): string => toAsciiDigits(text).replace(/\D/g, '')

/** What an edit has put into a text, or in the place of a part of it. */
function insertedText(before: string, after: string): string {
  const shorter = Math.min(before.length, after.length)
  let start = 0
  while (start < shorter && before[start] === after[start]) start++
  let end = 0
  while (end < shorter - start && before.at(-1 - end) === after.at(-1 - end)) end++
  return after.slice(start, after.length - end)
}

/**
 * The digits that a field for so many of them holds after an edit. What fills it alone, as a pasted code does, takes
 * the place of what was there; else there is no room for more: undefined.
 */
export function editedDigits(
  before: string,
  typed: string,
  length: number,
  read = digitsOf,
): string | undefined {
  const digits = read(typed)
  if (digits.length <= length) return digits
  const inserted = read(insertedText(before, typed))
  return inserted.length >= length ? inserted.slice(0, length) : undefined
}

/** A number that was given with Syria's country code in its local form; any other text as it came. */
export function normalizePhoneNumber(text: string): string {
  const [, subscriber] = /^(?:00)?963(\d{9})$/.exec(normalizePhoneDigits(text).replaceAll('+', '')) ?? []
  return subscriber ? `0${subscriber}` : text
}

/** A number's form for comparing it with others. */
export const localPhone = (text: string): string => normalizePhoneNumber(normalizePhoneDigits(text))

/** What a phone field holds after an edit; undefined when there is no room for more digits. */
export const editedPhoneNumber = (typed: string, before: string): string | undefined =>
  editedDigits(before, typed, 10, text => normalizePhoneNumber(digitsOf(text)))
