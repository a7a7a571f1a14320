import type {School} from './School'
import type {TuitionPlan} from './schema.generated'

/** A grade's fee is paid for the enrolment in the grade, the bus's for the one on the bus. */
export function linkPlan(
  {StudentEnroll}: School,
  {id, template, student_user_id, academic_year_id}: TuitionPlan,
) {
  if (!template?.is_bus && !template?.grade_id) return
  const mode = template.is_bus ? 'BUS' : 'GRADE'
  const [enrollment] = StudentEnroll.where({student_user_id, academic_year_id, mode, tuition_plan_id: null})
  if (enrollment) StudentEnroll.change(enrollment, {tuition_plan_id: id})
}
