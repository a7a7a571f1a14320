import {addDays} from '../Clock'
import {linkPlan} from '../linkPlan'
import {newestFirst, page} from '../lists'
import type {Rules} from '../Rules'
import type {PaymentStatus, TuitionPlan} from '../schema.generated'
import {seenStudentsOf} from '../scope'
import {matchesSearch} from '../text'

export const rules: Rules = {
  computed: {
    TuitionPlan: {
      amount_paid: ({id}, {TuitionPayment}) => sum(TuitionPayment.where({tuition_plan_id: id})),
      payment_status: plan => statusOf(plan),
    },
    TuitionTemplate: {
      linked_plan_count: ({id}, {TuitionPlan}) => TuitionPlan.count({template_id: id}),
    },
  },

  queries: {
    tuitionTemplateList(call, {input}) {
      call.requirePermission('TUITION_VIEW', 'STUDENT_CREATE')
      return page(call.school.TuitionTemplate.where(input?.filter), input)
    },

    tuitionPlanSearch(call, {input}) {
      call.requirePermission('TUITION_VIEW')
      const {search, ...filter} = input.filter ?? {}
      const seen = seenStudentsOf(call)
      const found = call.school.TuitionPlan.where(filter).filter(
        ({student, student_user_id}) =>
          seen.has(student_user_id) && matchesSearch(search, [student.first_name, student.last_name]),
      )
      return page(found, input, newestFirst)
    },
  },

  /** A fee for each grade and a plan for each student, paid in full, in part or not yet. */
  sample({full}, random) {
    const year = full.currentYear!
    const place = {academic_year_id: year.id}
    const ofSchool = {...place, scope: 'SCHOOL', is_active: true} as const
    full.TuitionTemplate.add({...ofSchool, name: 'اللباس المدرسي', total_amount: 350_000})
    full.TuitionTemplate.add({...ofSchool, name: 'نادي الروبوت', total_amount: 600_000})
    full.TuitionTemplate.add({...ofSchool, name: 'قسط الحافلة', is_bus: true, total_amount: 900_000})
    for (const {id, name, default_payment_amount} of full.Grade.all) {
      const total_amount = default_payment_amount!
      const template = full.TuitionTemplate.add({
        ...place,
        name: `قسط ${name}`,
        scope: 'GRADE',
        grade_id: id,
        is_default: true,
        is_active: true,
        total_amount,
      })
      for (const {user_id} of full.StudentProfile.where({grade_id: id})) {
        if (random.chance(0.04)) continue
        const plan = full.TuitionPlan.add({
          ...place,
          student_user_id: user_id,
          template_id: template.id,
          total_amount,
          notifications_enabled: true,
        })
        linkPlan(full, plan)
        const share = random.pick([1, 1, 1, 0.5, 0.5, 0.25, 0])
        if (share === 0) continue
        full.TuitionPayment.add({
          tuition_plan_id: plan.id,
          amount: total_amount * share,
          payment_date: addDays(year.start_date, random.below(120)),
          payment_method: 'CASH',
          recorded_by_user_id: full.User.all[0]!.id,
        })
      }
    }
  },
}

const sum = (payments: readonly {readonly amount: number}[]) =>
  payments.reduce((total, {amount}) => total + amount, 0)

function statusOf({total_amount, discount_amount, amount_paid}: TuitionPlan): PaymentStatus {
  if (amount_paid >= total_amount - discount_amount) return 'PAID'
  return amount_paid > 0 ? 'PARTIAL' : 'UNPAID'
}
