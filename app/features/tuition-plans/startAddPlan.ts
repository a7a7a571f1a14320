import {showAppSnackbar} from '#/components/floating/snackbar'
import {saveOnce} from '#/components/saveOnce'
import {isFeeOfYear} from '#/features/fee-types/feeTypes'
import {showFeeTypeChooser} from '#/features/fee-types/showFeeTypeChooser'
import {TuitionPlansBloc} from '#/features/tuition-plans/TuitionPlansBloc'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

interface NewPlanOf {
  readonly yearId: string | undefined
  /** Without one, the student is chosen on the plan's page. */
  readonly student?: {readonly id: string | undefined; readonly name: string | undefined}
}

/**
 * Lets the user say what somebody will pay for. One student's plan of a fee type of the same year is then made at once;
 * all else is entered on a page of its own. Answers with the year of the plan, once there is one.
 */
export async function startAddPlan(
  page: PageScope,
  {yearId, student}: NewPlanOf,
): Promise<string | undefined> {
  const choice = await showFeeTypeChooser(page, {yearId, studentId: student?.id})
  if (!choice) return
  const {feeType} = choice
  if (student?.id && feeType && yearId && isFeeOfYear(feeType, yearId)) {
    const plan = {student_user_id: student.id, template_id: feeType.id, academic_year_id: yearId}
    let madeIn: string | undefined
    await saveOnce('plan-add', student.id, async () => {
      await page.get(TuitionPlansBloc).attachPlan(plan)
      madeIn = yearId
      showAppSnackbar(translate('Tuition plan created successfully'), 'success')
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
