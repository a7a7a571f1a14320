import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {less} from '#/school/finance/money'
import type {TextKey} from '#/shell/texts/Texts'

/** The amounts that are typed beside a fee. */
export interface TypedFeeAmounts {
  readonly discount: string
  readonly firstPayment: string
}

interface FeeAmounts {
  readonly discount: number | undefined
  readonly firstPayment: number | undefined
  /** The amount after the discount; undefined while that cannot be read. */
  readonly net: number | undefined
  /** The rest after the first payment. */
  readonly remaining: number | undefined
  /** Why these amounts cannot be saved. */
  readonly problem: TextKey | undefined
}

const amountIn = (text: string) => (text.trim() ? parseDecimalInput(text) : 0)
const isAmount = (amount: number | undefined): amount is number => amount !== undefined && amount >= 0

export function feeAmountsOf(total: number, typed: TypedFeeAmounts): FeeAmounts {
  const discount = amountIn(typed.discount)
  const firstPayment = amountIn(typed.firstPayment)
  const net = discount === undefined ? undefined : less(total, discount)
  const remaining = net === undefined || firstPayment === undefined ? undefined : less(net, firstPayment)
  const problem = (): TextKey | undefined => {
    if (!isAmount(discount)) return 'Enter a valid amount'
    if (net! < 0) return 'Discount cannot exceed total amount'
    if (!isAmount(firstPayment)) return 'Enter a valid amount'
    return remaining! < 0 ? 'First payment cannot exceed the net amount after discount' : undefined
  }
  return {discount, firstPayment, net, remaining, problem: problem()}
}
