import {page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, filled, filledIfGiven} from '../../service/refusals'
import type {School} from '../../service/School'
import type {TuitionPlan, TuitionTemplate} from '../../service/schema.generated'
import {checkedSchedule, scheduleOf} from './installments'
import {amountIfGiven, amountOf, sumOf} from './money'
import {followUsualFee} from './usualFee'

export const rules: Rules = {
  computed: {
    TuitionTemplate: {
      linked_plan_count: ({id}, {TuitionPlan}) => TuitionPlan.count({template_id: id}),
      scope: ({grade_id, subject_id}) => (subject_id ? 'SUBJECT' : grade_id ? 'GRADE' : 'SCHOOL'),
    },
  },

  queries: {
    tuitionTemplateList(call, {input}) {
      call.requirePermission('TUITION_VIEW')
      return page(call.school.TuitionTemplate.where(input?.filter), input)
    },

    tuitionTemplateGet(call, {id}) {
      call.requirePermission('TUITION_VIEW')
      return call.school.TuitionTemplate.get(id)
    },

    tuitionTemplateImpact(call, {template_id}) {
      call.requirePermission('TUITION_MANAGE')
      return impactOf(call.school, call.school.TuitionTemplate.get(template_id)).counts
    },
  },

  mutations: {
    tuitionTemplateCreate(call, {input}) {
      call.requirePermission('TUITION_MANAGE')
      const {school} = call
      const total_amount = amountOf('total_amount', input.total_amount)
      const type = school.TuitionTemplate.add({
        ...input,
        name: filled('name', input.name),
        total_amount,
        academic_year_id: school.presentYear.id,
        is_active: true,
        is_bus: input.is_bus ?? false,
        is_default: input.is_default ?? false,
        installments: checkedSchedule(input.installments, total_amount),
      })
      return followUsualFee(school, type)
    },

    tuitionTemplateUpdate(call, {input}) {
      call.requirePermission('TUITION_MANAGE')
      const {school} = call
      const {TuitionTemplate} = school
      const template = TuitionTemplate.get(input.id)
      const total = amountIfGiven('total_amount', input.total_amount) ?? template.total_amount
      const schedule = input.installments ?? template.installments
      const changed = TuitionTemplate.change(template, {
        ...input,
        name: filledIfGiven('name', input.name),
        total_amount: total,
        installments: checkedSchedule(schedule, total),
      })
      return followUsualFee(school, changed)
    },

    tuitionTemplateDelete(call, {id}) {
      call.requirePermission('TUITION_MANAGE')
      const {TuitionTemplate} = call.school
      const template = TuitionTemplate.get(id)
      if (template.linked_plan_count > 0) throw conflict(hasPlans, 'TEMPLATE_HAS_PLANS')
      return TuitionTemplate.remove(template)
    },

    tuitionTemplateApply(call, {input}) {
      call.requirePermission('TUITION_MANAGE')
      const {school} = call
      const template = school.TuitionTemplate.get(input.template_id)
      const {counts, plans} = impactOf(school, template)
      const {total_amount, installments} = template
      for (const plan of plans) {
        school.TuitionPlan.change(plan, {total_amount, installments: scheduleOf(plan.id, installments)})
      }
      return {...counts, plans_created: 0}
    },
  },
}

/** The plans that follow a change of their fee type: no customized ones, and none on which more is paid already. */
function impactOf(school: School, template: TuitionTemplate) {
  const {id: template_id, academic_year_id, grade_id, total_amount} = template
  const linked = school.TuitionPlan.where({template_id, academic_year_id})
  const mayFollow = ({is_customized, discount_amount, amount_paid}: TuitionPlan) =>
    !is_customized && sumOf([discount_amount, amount_paid]) <= total_amount
  const plans = linked.filter(mayFollow)
  const students = grade_id
    ? school.StudentEnroll.where({grade_id, academic_year_id, mode: 'GRADE'}).map(one => one.student_user_id)
    : []
  const having = new Set(linked.map(({student_user_id}) => student_user_id))
  return {
    plans,
    counts: {
      plans_linked: linked.length,
      plans_to_update: plans.length,
      plans_customized_skipped: linked.length - plans.length,
      students_without_plan: students.filter(id => !having.has(id)).length,
    },
  }
}

const hasPlans = {
  ar: 'لبعض الطلاب أقساط من هذا النوع، فلا يمكن حذفه',
  en: 'Students have plans of this fee type: it cannot be deleted',
}
