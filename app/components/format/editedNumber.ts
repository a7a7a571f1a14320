import {insertedText} from '#/session/phone'

const digit = '[\\d٠-٩۰-۹]'
const wholeNumber = new RegExp(`^${digit}*$`)
const thousands = new RegExp(`^(?!0|٠|۰)${digit}{1,3}([.,،٬ ])${digit}{3}(\\1${digit}{3})*$`)
/** All that stands before the last decimal point, that point, and what follows it. */
const parts = new RegExp(`^(.*)([.,،٫])(${digit}*)$`)

/** More digits than these after the point are hardly meant: "1,500" is fifteen hundred to whoever types it. */
const usualFraction = 2

/**
 * What a number field holds after an edit, such that `parseDecimalInput` reads it all; undefined when it cannot be
 * read with certainty.
 */
export function editedNumber(typed: string, before: string, hasFraction: boolean): string | undefined {
  const plain = typed.replace(/[\u061C\u200E\u200F\u202A-\u202E\u2066-\u2069]/g, '').trim()
  const isPasted = insertedText(before, typed).length > 1
  const text = isPasted ? pastedNumber(plain.replace(/\s/g, ' ')) : typedNumber(plain)
  if (text === undefined || wholeNumber.test(text)) return text
  const [, whole = '', , fraction = ''] = parts.exec(text) ?? []
  const isLonger = fraction.length > Math.max(usualFraction, parts.exec(before)?.[3]?.length ?? 0)
  if (!hasFraction || !parts.test(text) || !wholeNumber.test(whole) || isLonger) return undefined
  if (whole || fraction) return text
  return before ? '' : `0${text}`
}

/** A comma is the decimal point; blanks and marks between thousands say nothing. */
const typedNumber = (text: string) => text.replace(/[\s٬]/g, '').replace(/[,،]/, '.')

/** A number as other programs write it, if there is but one way to read it: "1,500" may be more or less than two. */
function pastedNumber(text: string): string | undefined {
  if (wholeNumber.test(text)) return text
  const withoutMarks = (number: string) => number.replace(/[.,،٬ ]/g, '')
  const readings: string[] = []
  if (thousands.test(text)) readings.push(withoutMarks(text))
  const [, whole = '', point = '', fraction = ''] = parts.exec(text) ?? []
  const isWhole = wholeNumber.test(whole) || (thousands.test(whole) && !whole.includes(point))
  if (point && isWhole) readings.push(`${withoutMarks(whole)}.${fraction}`)
  return readings.length === 1 ? readings[0] : undefined
}
