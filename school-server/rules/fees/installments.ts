import {daysBetween} from '../../service/Clock'
import {invalid} from '../../service/refusals'
import type {
  InstallmentStatus,
  TuitionPlan,
  TuitionPlanInstallment,
  TuitionTemplateInstallment,
} from '../../service/schema.generated'
import {amountOf, less, sumOf} from './money'

interface Installment {
  readonly due_date: string
  readonly amount: number
  readonly note?: string | null
}

type Plan = Pick<TuitionPlan, 'installments' | 'discount_amount' | 'amount_paid'>

/** The installments as a plan stores them. `standingOf` works out how much of each is paid. */
export const scheduleOf = (planId: string, installments: readonly Installment[]): TuitionPlanInstallment[] =>
  installments.map(({due_date, amount, note = null}, index) => ({
    ...{id: `${planId}-${index + 1}`, due_date, amount, note},
    ...{status: 'UPCOMING', paid_amount: 0, is_covered: false},
  }))

/** Checks a user's schedule: one installment may be less than the total; several add up to it, within a year. */
export function checkedSchedule(
  installments: readonly Installment[] | null | undefined,
  total: number,
): TuitionTemplateInstallment[] {
  const schedule = (installments ?? []).map(({due_date, amount, note = null}) => ({
    due_date,
    amount: amountOf('installments', amount),
    note,
  }))
  if (schedule.length < 2) return schedule
  const days = schedule.map(one => one.due_date).sort()
  if (sumOf(schedule.map(({amount}) => amount)) !== total) throw invalid('installments', notTheTotal)
  if (daysBetween(days[0]!, days.at(-1)!) >= 365) throw invalid('installments', notOneYear)
  return schedule
}

interface Standing extends TuitionPlanInstallment {
  /** The part that is still to be paid. */
  readonly missing: number
}

/** The discount covers the first installments, and payments cover the next ones, in the order of their days. */
export function standingOf(plan: Plan, today: string): readonly Standing[] {
  let [discount, paid] = [plan.discount_amount, plan.amount_paid]
  const standing = new Map<string, Standing>()
  for (const one of [...plan.installments].sort(byDay)) {
    const covered = Math.min(one.amount, discount)
    const paid_amount = Math.min(less(one.amount, covered), paid)
    discount = less(discount, covered)
    paid = less(paid, paid_amount)
    const missing = less(one.amount, covered, paid_amount)
    const status = statusOf(missing, paid_amount, one.due_date < today)
    standing.set(one.id, {...one, paid_amount, status, missing, is_covered: covered === one.amount})
  }
  return plan.installments.map(({id}) => standing.get(id)!)
}

function statusOf(missing: number, paid: number, isPast: boolean): InstallmentStatus {
  if (missing <= 0) return 'PAID'
  if (paid > 0) return 'PARTIAL'
  return isPast ? 'OVERDUE' : 'UPCOMING'
}

/** The overdue amount, and the next installment. */
export function duesOf(plan: Plan, today: string) {
  const open = standingOf(plan, today).filter(({missing}) => missing > 0)
  const next = open.filter(({due_date}) => due_date >= today).sort(byDay)[0]
  return {
    overdue: sumOf(open.filter(({due_date}) => due_date < today).map(({missing}) => missing)),
    nextDate: next?.due_date ?? null,
    nextAmount: next?.missing ?? null,
  }
}

const byDay = (one: Installment, other: Installment) => (one.due_date < other.due_date ? -1 : 1)

const notTheTotal = {
  ar: 'مجموع الدفعات لا يساوي مبلغ القسط',
  en: 'The installments do not add up to the plan’s amount',
}
const notOneYear = {ar: 'يجب أن تقع الدفعات في عام واحد', en: 'All installments must fall within one year'}
