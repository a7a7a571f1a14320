import {toAsciiDigits} from '#/session/phone'

/** The number that was typed, in Western, Arabic-Indic or Persian digits; undefined when it is none. */
export function parseDecimalInput(text: string): number | undefined {
  const plain = toAsciiDigits(text.trim()).replace('٫', '.').replaceAll('٬', '')
  const number = /^[\d.e+-]+$/i.test(plain) ? Number(plain) : Number.NaN
  return Number.isFinite(number) ? number : undefined
}
