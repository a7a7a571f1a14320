/*
 * Serves tuition plans and their payments. What is paid, open, late or due next is worked out from
 * the payments, the schedule and today's date, so a change to a payment shows in all of these.
 * Requests for a single plan go through planOf and searches through findPlans, which both keep to
 * the students the caller may see. Amounts are checked before anything is written, and new plans
 * and payments are added by the helpers in addPlan.
 */
import {addFees} from '../../sample/fees'
import type {Call} from '../../service/Call'
import {newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, invalid} from '../../service/refusals'
import type {PaymentStatus, TuitionPlan, TuitionPlanSearchFilterInput} from '../../service/schema.generated'
import {matchesSearch} from '../../service/text'
import {notify} from '../messages/notify'
import {fullNameOf} from '../people/fullNameOf'
import {seenStudentsOf, studentOfUser} from '../people/scope'
import {addPayment, addPlan, addPlanOfType, checkBalance, checkDiscount} from './addPlan'
import {checkedSchedule, duesOf, scheduleOf, standingOf} from './installments'
import {amountIfGiven, amountOf, less, sumOf} from './money'

export const rules: Rules = {
  computed: {
    TuitionPlan: {
      // The payments are the source of this sum; the balance checks, the status and the summary
      // all build on it.
      amount_paid: ({id}, {TuitionPayment}) =>
        sumOf(TuitionPayment.where({tuition_plan_id: id}).map(({amount}) => amount)),
      payment_status: plan => statusOf(plan),
      is_covered: ({total_amount, discount_amount}) => discount_amount >= total_amount,
      // These three depend on the day as well as on the plan: an installment becomes overdue
      // without anyone changing it.
      overdue_amount: (plan, {today}) => duesOf(plan, today).overdue,
      next_due_date: (plan, {today}) => duesOf(plan, today).nextDate,
      next_due_amount: (plan, {today}) => duesOf(plan, today).nextAmount,
    },
  },

  perViewer: {
    TuitionPlan: {installments: (plan, {school}) => [...standingOf(plan, school.today)]},
  },

  queries: {
    tuitionPlanGet: (call, {id}) => planOf(call, id, 'TUITION_VIEW'),

    tuitionPlanSearch(call, {input}) {
      call.requirePermission('TUITION_VIEW')
      return page(findPlans(call, input.filter), input, newestFirst)
    },

    /** Callers who may not see the school's finances get totals of single students only. */
    tuitionPlanSummary(call, {filter}) {
      call.requirePermission('TUITION_VIEW')
      // Naming a student lifts the restriction, as the totals then concern that student alone.
      // Otherwise the caller gets zeros and the flag, not a refusal.
      const restricted = !filter?.student_user_id && !call.permissions.has('FINANCE_SUMMARY_VIEW')
      const plans = restricted ? [] : findPlans(call, filter)
      const sumOfAll = (amountIn: (plan: TuitionPlan) => number) => sumOf(plans.map(amountIn))
      // In the outstanding amount each plan counts for at least 0. A plan overpaid by a rounding
      // difference, open at -0.01, thus takes nothing off what others owe.
      return {
        plan_count: plans.length,
        total_amount: sumOfAll(plan => plan.total_amount),
        discount_amount: sumOfAll(plan => plan.discount_amount),
        net_amount: sumOfAll(plan => less(plan.total_amount, plan.discount_amount)),
        collected_amount: sumOfAll(plan => plan.amount_paid),
        outstanding_amount: sumOfAll(plan => Math.max(0, openOf(plan))),
        restricted,
      }
    },

    tuitionPaymentList(call, {input}) {
      const {id: tuition_plan_id} = planOf(call, input.filter.tuition_plan_id, 'TUITION_VIEW')
      return page(call.school.TuitionPayment.where({tuition_plan_id}), input, newestFirst)
    },
  },

  mutations: {
    tuitionPlanCreate(call, {input}) {
      call.requirePermission('TUITION_MANAGE')
      const {school} = call
      const {user_id: student_user_id} = studentOfUser(call, input.student_user_id)
      school.AcademicYear.get(input.academic_year_id)
      const total_amount = amountOf('total_amount', input.total_amount)
      // A missing discount counts as 0, and the last argument lets that zero pass.
      const discount_amount = amountOf('discount_amount', input.discount_amount ?? 0, 0)
      checkDiscount(total_amount, discount_amount)
      // The installments are taken out of the terms, because they have to be checked against the
      // total and are stored only once the plan has an id.
      const {installments, ...terms} = input
      const plan = {...terms, student_user_id, total_amount, discount_amount}
      return addPlan(
        school,
        {...plan, notes: terms.notes ?? null},
        checkedSchedule(installments, total_amount),
      )
    },

    tuitionPlanAttach(call, {input}) {
      call.requirePermission('TUITION_MANAGE')
      const {school} = call
      const {user_id: student_user_id} = studentOfUser(call, input.student_user_id)
      const academic_year_id = input.academic_year_id ?? school.presentYear.id
      const template = school.TuitionTemplate.get(input.template_id)
      const discount_amount = amountOf('discount_amount', input.discount_amount ?? 0, 0)
      const first = amountIfGiven('first_payment_amount', input.first_payment_amount, 0)
      // This comes before the plan is added, so a refused first payment leaves no plan behind.
      // With a total of 1000 and a discount of 200, a payment of 800 leaves 0 and passes, while
      // 900 leaves -100 and is refused.
      if (first && less(template.total_amount, discount_amount, first) < 0) {
        throw invalid('first_payment_amount', aboveNet)
      }
      const terms = {discount_amount, notes: input.notes ?? null}
      const plan = addPlanOfType(school, template, {student_user_id, academic_year_id}, terms)
      // A first payment of 0 is treated like none: no payment is recorded and nobody is told.
      if (first) {
        addPayment(school, plan, call.user, {amount: first})
        tellOthers(call, plan)
      }
      return plan
    },

    tuitionPlanUpdate(call, {input}) {
      const plan = planOf(call, input.id, 'TUITION_MANAGE')
      // Amounts that are not given keep their stored values, so the checks below see the plan as
      // it will be.
      const total = amountIfGiven('total_amount', input.total_amount) ?? plan.total_amount
      const discount = amountIfGiven('discount_amount', input.discount_amount, 0) ?? plan.discount_amount
      checkDiscount(total, discount)
      // The net amount may not fall below what is paid. With 1000 in total and 700 paid, a
      // discount of 300 still passes and one of 400 does not.
      if (less(total, discount) < plan.amount_paid) throw conflict(paidMore)
      // Once set, the mark stays. A new total sets it on a plan made from a fee type, but a new
      // discount does not, nor does a change to a plan without a type.
      const is_customized = plan.is_customized || (!!plan.template && total !== plan.total_amount)
      return call.school.TuitionPlan.change(plan, {
        ...input,
        total_amount: total,
        discount_amount: discount,
        is_customized,
      })
    },

    tuitionPlanScheduleSet(call, {input}) {
      const plan = planOf(call, input.tuition_plan_id, 'TUITION_MANAGE')
      // The schedule has to add up to the total before the discount, since the discount is spread
      // over the installments when they are read.
      const schedule = checkedSchedule(input.installments, plan.total_amount)
      return call.school.TuitionPlan.change(plan, {
        installments: scheduleOf(plan.id, schedule),
        is_customized: !!plan.template,
      })
    },

    tuitionPlanDelete(call, {id}) {
      const {StudentEnroll, TuitionPlan} = call.school
      const plan = planOf(call, id, 'TUITION_MANAGE')
      // Payments refer to their plan, so a plan that has some is kept until they are deleted.
      if (plan.amount_paid > 0) throw conflict(hasPayments)
      // Course enrolments outlive the plan. They let go of it first, so that none refers to a
      // removed plan.
      for (const enrollment of StudentEnroll.where({tuition_plan_id: id})) {
        StudentEnroll.change(enrollment, {tuition_plan_id: null})
      }
      return TuitionPlan.remove(plan)
    },

    tuitionPaymentCreate(call, {input}) {
      const plan = planOf(call, input.tuition_plan_id, 'TUITION_MANAGE')
      const {payment_method, ...fields} = input
      // addPayment has CASH as its default too, but an explicit null in the input would overwrite
      // it there, so null is replaced here.
      const paid = {...fields, payment_method: payment_method ?? 'CASH'} as const
      const payment = addPayment(call.school, plan, call.user, paid)
      // This follows the recording, so a payment refused for its amount is not announced.
      tellOthers(call, plan)
      return payment
    },

    tuitionPaymentUpdate(call, {input}) {
      // The permission is asked for before the payment is looked up; planOf needs the payment's
      // plan and can come only afterwards.
      call.requirePermission('TUITION_MANAGE')
      const {TuitionPayment} = call.school
      const payment = TuitionPayment.get(input.id)
      const plan = planOf(call, payment.tuition_plan_id, 'TUITION_MANAGE')
      const amount = amountIfGiven('amount', input.amount) ?? payment.amount
      // The plan's paid sum still contains the old amount, which is therefore handed over to be
      // added back. With 1000 in total and 700 paid, 200 of it by this payment, the new amount may
      // be up to 500.
      checkBalance(plan, amount, payment.amount)
      return TuitionPayment.change(payment, {...input, amount})
    },

    tuitionPaymentDelete(call, {id}) {
      call.requirePermission('TUITION_MANAGE')
      const {TuitionPayment} = call.school
      const payment = TuitionPayment.get(id)
      // Called for its checks alone: the payment of a student hidden from the caller must not be
      // deleted.
      planOf(call, payment.tuition_plan_id, 'TUITION_MANAGE')
      return TuitionPayment.remove(payment)
    },
  },

  sample({full}, random) {
    addFees(full, random)
  },
}

/** Tells the other general supervisors of a payment. */
function tellOthers({school, user}: Call, {student}: TuitionPlan) {
  // The user who recorded the payment knows of it already and gets no message.
  const others = school.User.where({role: 'GENERAL_SUPERVISOR'}).filter(({id}) => id !== user.id)
  const name = fullNameOf(student)
  notify(school, others, {
    title: {ar: `دفعة من القسط: ${name}`, en: `Tuition payment: ${name}`},
    category: 'FEES',
    event: 'fees.paid',
    target_student_user_id: student.id,
    sender: user,
  })
}

const openOf = ({total_amount, discount_amount, amount_paid}: TuitionPlan) =>
  less(total_amount, discount_amount, amount_paid)

function statusOf(plan: TuitionPlan): PaymentStatus {
  // This test comes first so that a plan fully covered by its discount counts as PAID without any
  // payment.
  if (openOf(plan) <= 0) return 'PAID'
  return plan.amount_paid > 0 ? 'PARTIAL' : 'UNPAID'
}

/** Not found for callers who may not see the plan's student. */
function planOf(call: Call, id: string, permission: 'TUITION_VIEW' | 'TUITION_MANAGE') {
  call.requirePermission(permission)
  const plan = call.school.TuitionPlan.get(id)
  // The plan is returned only after this lookup of its student for the caller, whose result is not
  // needed.
  studentOfUser(call, plan.student_user_id)
  return plan
}

function findPlans(call: Call, asked: TuitionPlanSearchFilterInput | null | undefined) {
  // Search text and payment status are taken out because they are matched plan by plan below; the
  // remaining fields go to the table's own lookup.
  const {search, payment_status, ...filter} = asked ?? {}
  // The set is built once, before the loop over the plans.
  const seen = seenStudentsOf(call)
  return call.school.TuitionPlan.where(filter).filter(
    plan =>
      seen.has(plan.student_user_id) &&
      (!payment_status || plan.payment_status === payment_status) &&
      matchesSearch(search, [plan.student.first_name, plan.student.last_name, numberOf(call, plan)]),
  )
}

/**
 * Gives undefined for a student without a profile, and the search then has only the names to go
 * by.
 */
const numberOf = ({school}: Call, {student_user_id}: TuitionPlan) =>
  school.StudentProfile.where({user_id: student_user_id})[0]?.student_number

const aboveNet = {
  ar: 'لا يمكن أن تزيد الدفعة الأولى على الصافي بعد الحسم',
  en: 'First payment cannot exceed the net amount after discount',
}
const paidMore = {
  ar: 'دُفع من هذا القسط أكثر من ذلك',
  en: 'More than that has been paid of this fee already',
}
const hasPayments = {
  ar: 'على هذا القسط دفعات. احذف الدفعات أولاً إن كانت خطأ.',
  en: 'Payments stand against this plan. If they are wrong, delete them first.',
}
