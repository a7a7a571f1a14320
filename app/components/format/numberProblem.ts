import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import type {TextKey} from '#/shell/texts/Texts'

export interface NumberKind {
  /** Without it, the number must be whole. */
  hasFraction?: boolean
  /** An amount of money, which ends in hundredths: with three digits behind it, a point stands between thousands. */
  isSum?: boolean
}

/** Why a text cannot be taken for a number with certainty. */
export function numberProblem(
  text: string,
  {hasFraction, isSum}: NumberKind,
  max: number,
): TextKey | undefined {
  if (!text.trim()) return undefined
  if (isSum && /[.٫]\p{Nd}{3}/u.test(text)) return 'number.onlyHundredths'
  const number = parseDecimalInput(text)
  const isCertain = number !== undefined && !/[e+-]/i.test(text)
  if (!hasFraction && !isSum && !(isCertain && Number.isInteger(number))) return 'number.onlyWhole'
  if (!isCertain) return 'number.onlyNumber'
  return number > max ? 'number.atMost' : undefined
}
