import {saveOnce} from '#/components/saveOnce'
import {isFeeOfYear} from '#/features/fee-types/feeTypes'
import {showFeeTypeChooser} from '#/features/fee-types/showFeeTypeChooser'
import {addPlan} from '#/features/tuition-plans/addPlan'
import {TuitionPlansBloc} from '#/features/tuition-plans/TuitionPlansBloc'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import type {PageScope} from '#/state/useHolder'

interface NewPlanOf {
  readonly yearId: string | undefined
  /** Without one, the student is chosen on the plan's page. */
  readonly student?: {readonly id: string | undefined; readonly name: string | undefined}
}

/**
 * Lets the user choose a student's fee. One student's plan of a fee type of the same year is then added at once; all
 * others are entered on a page of their own. Answers with the plan's year, once it has been added.
 */
export async function startAddPlan(
  page: PageScope,
  {yearId, student}: NewPlanOf,
): Promise<string | undefined> {
  const choice = await showFeeTypeChooser(page, {yearId, student})
  if (!choice) return
  const {feeType, enrollments} = choice
  if (student?.id && feeType && yearId && isFeeOfYear(feeType, yearId)) {
    const plan = {student_user_id: student.id, template_id: feeType.id, academic_year_id: yearId}
    let madeIn: string | undefined
    await saveOnce('plan-add', student.id, async () => {
      const add = () => page.get(TuitionPlansBloc).attachPlan(plan)
      const made = await addPlan(page, {
        student: student.name ?? '',
        amount: feeType.total_amount,
        feeType,
        enrollments,
        add,
      })
      if (made) madeIn = yearId
    })
    return madeIn
  }
  return service(Router).push('/supervisor/tuition-plans/create', {
    academicYearId: yearId,
    studentUserId: student?.id,
    studentName: student?.name,
    templateId: feeType?.id,
    templateName: feeType?.name,
  })
}
