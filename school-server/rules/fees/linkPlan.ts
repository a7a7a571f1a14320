import type {School} from '../../service/School'
import type {StudentEnroll, TuitionPlan} from '../../service/schema.generated'

/** Links a plan to the enrollment that it pays for: the grade's, the subject's or the bus's. Others have none. */
export function linkPlan(
  {StudentEnroll}: School,
  {id, template, student_user_id, academic_year_id}: TuitionPlan,
) {
  const enrollment = StudentEnroll.where({student_user_id, academic_year_id}).find(
    one => !one.tuition_plan_id && template && isPaidBy(one, template),
  )
  if (enrollment) StudentEnroll.change(enrollment, {tuition_plan_id: id})
}

/** Links a new enrollment to the plan that was chosen for it before. */
export function linkKnownPlans(school: School, {student_user_id, academic_year_id}: StudentEnroll) {
  for (const plan of school.TuitionPlan.where({student_user_id, academic_year_id}))
    if (school.StudentEnroll.count({tuition_plan_id: plan.id}) === 0) linkPlan(school, plan)
}

function isPaidBy(
  {mode, subject_id}: StudentEnroll,
  template: NonNullable<TuitionPlan['template']>,
): boolean {
  if (template.is_bus) return mode === 'BUS'
  if (template.subject_id) return mode === 'SUBJECT' && subject_id === template.subject_id
  return template.grade_id !== null && mode === 'GRADE'
}
