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

/** The digits of what was typed or pasted, up to so many. */
export const typedDigits = (text: string, longest: number): string =>
  toAsciiDigits(text).replace(/\D/g, '').slice(0, longest)

/** A number that was given with Syria's country code in its local form; any other text as it came. */
export function normalizePhoneNumber(text: string): string {
  const [, subscriber] = /^(?:00)?963(\d{9})$/.exec(normalizePhoneDigits(text).replaceAll('+', '')) ?? []
  return subscriber ? `0${subscriber}` : text
}

/** What a phone field shows of what was typed, pasted or filled in. */
export const typedPhoneNumber = (text: string): string =>
  normalizePhoneNumber(typedDigits(text, 14)).slice(0, 10)
