import {invalid} from '../../service/refusals'

/** Money is added and compared in hundredths, so that 0.1 and 0.2 are 0.3. */
const hundredths = (amount: number) => Math.round(amount * 100)

export const sumOf = (amounts: readonly number[]) =>
  amounts.reduce((sum, amount) => sum + hundredths(amount), 0) / 100

export const less = (amount: number, ...parts: readonly number[]) =>
  sumOf([amount, ...parts.map(part => -part)])

/** An amount that may be paid or owed, in whole hundredths. */
export function amountOf(field: string, amount: number, least = 0.01): number {
  if (!Number.isFinite(amount) || amount < least) {
    throw invalid(field, {ar: 'أدخل مبلغاً صحيحاً', en: 'Enter a valid amount'})
  }
  return hundredths(amount) / 100
}

export const amountIfGiven = (field: string, amount: number | null | undefined, least?: number) =>
  amount === undefined || amount === null ? undefined : amountOf(field, amount, least)
