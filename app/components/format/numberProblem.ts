import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {toAsciiDigits} from '#/session/phone'
import type {TextKey} from '#/shell/texts/Texts'

interface NumberRules {
  hasFraction: boolean
  max: number
  /** What stood in the field before anything was typed. */
  given: string
}

/** Why a text cannot be taken for a number with certainty. */
export function numberProblem(text: string, {hasFraction, max, given}: NumberRules): TextKey | undefined {
  if (!text.trim()) return undefined
  const number = parseDecimalInput(text)
  const isCertain =
    number !== undefined && !/[e+-]/i.test(text) && (!isLikeThousands(text) || isLikeThousands(given))
  if (!hasFraction && !(isCertain && Number.isInteger(number))) return 'number.onlyWhole'
  if (!isCertain) return 'number.onlyNumber'
  return number > max ? 'number.atMost' : undefined
}

/** "1.500" is one and a half to some, and fifteen hundred to others. */
const isLikeThousands = (text: string) => /^[1-9]\d{0,2}[.٫]\d{3}$/.test(toAsciiDigits(text.trim()))
