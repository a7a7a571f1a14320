import {toAsciiDigits} from '#/session/phone'

const directionMarks = /[\u061C\u200E\u200F\u202A-\u202E\u2066-\u2069]/g
/** Thousands with one mark between them, which then stands nowhere else. */
const thousands = /^[1-9]\d{0,2}([,٬ ])\d{3}(?:\1\d{3})*(?!\d|.*\1)/
const decimalComma = /,(?=\d\d?$)/
/** "1.500" is fifteen hundred to many. No record's fraction ends in a zero, as this one does. */
const ambiguous = /^[1-9]\d{0,2}\.\d\d0$/

/**
 * The number that was typed, in Western, Arabic-Indic or Persian digits; undefined when it is none. A comma before three
 * digits separates thousands, before one or two it is the decimal point.
 */
export function parseDecimalInput(text: string): number | undefined {
  const typed = toAsciiDigits(text.replace(directionMarks, '').trim())
  const plain = typed
    .replace(/\s/g, ' ')
    .replaceAll('،', ',')
    .replace('٫', '.')
    .replace(thousands, whole => whole.replace(/\D/g, ''))
    .replace(decimalComma, '.')
  const number = /^[\d.e+-]+$/i.test(plain) && !ambiguous.test(plain) ? Number(plain) : Number.NaN
  return Number.isFinite(number) ? number : undefined
}
