import {less} from '#/school/finance/money'
import type {TuitionPlanInfo} from '#/school/finance/records'

type Amounts = Pick<TuitionPlanInfo, 'total_amount' | 'discount_amount' | 'amount_paid'>

/** The sums of a plan. */
export function planAmountsOf({total_amount, discount_amount, amount_paid}: Amounts) {
  const net = less(total_amount, discount_amount)
  const paidRatio = net > 0 ? Math.min(1, Math.max(0, amount_paid / net)) : 0
  return {
    net,
    remaining: Math.max(0, less(net, amount_paid)),
    /** From 0 to 1. */
    paidRatio,
    /** Rounded down: a plan that is not fully paid is not at 100. Binary fractions lose a hair, which is added. */
    percent: Math.floor(Number((paidRatio * 100).toFixed(6))),
  }
}

/**
 * Whether the discount pays for an installment: it goes to the first ones. The server also marks some of those as
 * covered that a family has paid.
 */
export const isPaidByDiscount = (
  {discount_amount, installments}: Pick<TuitionPlanInfo, 'discount_amount' | 'installments'>,
  place: number,
): boolean =>
  installments[place]!.is_covered &&
  less(discount_amount, ...installments.slice(0, place + 1).map(({amount}) => amount)) >= 0

const states = ['PAID', 'PARTIAL', 'UNPAID'] as const

type PlanPaymentStatus = (typeof states)[number]

/** A plan's payment status, also where the server's word is unknown. */
export function paymentStateOf(plan: Amounts & Pick<TuitionPlanInfo, 'payment_status'>): PlanPaymentStatus {
  const told = states.find(state => state === plan.payment_status)
  if (told) return told
  const {net, remaining} = planAmountsOf(plan)
  if (net > 0 && remaining === 0) return 'PAID'
  return plan.amount_paid > 0 ? 'PARTIAL' : 'UNPAID'
}
