import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {toAsciiDigits} from '#/session/phone'
import type {TextKey} from '#/shell/texts/Texts'

/** Why a text cannot be taken for a number with certainty. */
export function numberProblem(text: string, hasFraction: boolean, max: number): TextKey | undefined {
  if (!text.trim()) return undefined
  const number = parseDecimalInput(text)
  const isCertain = number !== undefined && !/[e+-]/i.test(text) && !isLikeThousands(text)
  if (!hasFraction && !(isCertain && Number.isInteger(number))) return 'number.onlyWhole'
  if (!isCertain) return 'number.onlyNumber'
  return number > max ? 'number.atMost' : undefined
}

/** "1.500" is fifteen hundred to many. No record's fraction ends in a zero: 33.333 may have been there before. */
const isLikeThousands = (text: string) => /^[1-9]\d{0,2}[.٫]\d\d0$/.test(toAsciiDigits(text.trim()))
