import {addDays, daysBetween} from '../../service/Clock'
import {conflict, invalid} from '../../service/refusals'
import type {School} from '../../service/School'
import type {TuitionPayment, TuitionPlan, TuitionTemplate, User} from '../../service/schema.generated'
import {scheduleOf} from './installments'
import {linkPlan} from './linkPlan'
import {amountOf, less} from './money'

type Place = Pick<TuitionPlan, 'student_user_id' | 'academic_year_id'>
type Terms = Partial<Pick<TuitionPlan, 'discount_amount' | 'notes'>>

/** A student's plan with the amount and the schedule of its fee type. Nobody pays the same fee twice. */
export function addPlanOfType(school: School, template: TuitionTemplate, place: Place, terms: Terms = {}) {
  if (school.TuitionPlan.count({...place, template_id: template.id}) > 0) throw conflict(hasPlan)
  const {total_amount, academic_year, term_id} = template
  checkDiscount(total_amount, terms.discount_amount ?? 0)
  // A fee type of an earlier year is due as many days after the beginning of this year.
  const {start_date} = school.AcademicYear.get(place.academic_year_id)
  const later = daysBetween(academic_year.start_date, start_date)
  const installments = template.installments.map(one => ({...one, due_date: addDays(one.due_date, later)}))
  return addPlan(school, {...place, ...terms, template_id: template.id, total_amount, term_id}, installments)
}

export function addPlan(
  school: School,
  fields: Place & Terms & Partial<TuitionPlan>,
  installments: Parameters<typeof scheduleOf>[1],
) {
  const plan = school.TuitionPlan.add({notifications_enabled: true, ...fields})
  school.TuitionPlan.change(plan, {installments: scheduleOf(plan.id, installments)})
  linkPlan(school, plan)
  return plan
}

export function checkDiscount(total: number, discount: number) {
  if (discount > total) throw invalid('discount_amount', discountAboveTotal)
}

type Payment = Partial<TuitionPayment> & Pick<TuitionPayment, 'amount'>

/** Records a payment of no more than the open amount, but for a rounding difference. */
export function addPayment(school: School, plan: TuitionPlan, by: Pick<User, 'id'>, payment: Payment) {
  checkBalance(plan, payment.amount, 0)
  return school.TuitionPayment.add({
    payment_date: school.today,
    payment_method: 'CASH',
    ...payment,
    amount: amountOf('amount', payment.amount),
    tuition_plan_id: plan.id,
    recorded_by_user_id: by.id,
  })
}

/** `before` is the old amount of a payment that is changed. */
export function checkBalance(plan: TuitionPlan, amount: number, before: number) {
  const {total_amount, discount_amount, amount_paid} = plan
  const open = less(total_amount, discount_amount, amount_paid, -before)
  if (less(amountOf('amount', amount), open) > 0.01) throw invalid('amount', aboveBalance)
}

const hasPlan = {ar: 'لدى الطالب هذا القسط من قبل', en: 'The student has this fee already'}
const discountAboveTotal = {
  ar: 'لا يمكن أن يزيد الحسم على المبلغ الكلي',
  en: 'Discount cannot exceed total amount',
}
const aboveBalance = {
  ar: 'المبلغ أكبر من المتبقي من القسط',
  en: 'The amount is more than what is left of the fee',
}
