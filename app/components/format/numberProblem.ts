import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import type {TextKey} from '#/shell/texts/Texts'

/** Why a text cannot be taken for a number with certainty. */
export function numberProblem(text: string, hasFraction: boolean, max: number): TextKey | undefined {
  if (!text.trim()) return undefined
  const number = parseDecimalInput(text)
  const isCertain = number !== undefined && !/[e+-]/i.test(text)
  if (!hasFraction && !(isCertain && Number.isInteger(number))) return 'number.onlyWhole'
  if (!isCertain) return 'number.onlyNumber'
  return number > max ? 'number.atMost' : undefined
}
