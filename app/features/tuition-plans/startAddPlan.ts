import {showAppSnackbar} from '#/components/floating/snackbar'
import {saveOnce} from '#/components/saveOnce'
import {showFeeTypeChooser} from '#/features/fee-types/showFeeTypeChooser'
import {TuitionPlansBloc} from '#/features/tuition-plans/TuitionPlansBloc'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

interface Named {
  readonly id: string | undefined
  readonly name: string | undefined
}

interface NewPlanOf {
  readonly year: Named
  /** Without one, the student is chosen on the plan's page. */
  readonly student?: Named | undefined
}

/**
 * Lets the user say what somebody will pay for. One student's plan of a fee type is then made at once; all else is
 * entered on a page of its own.
 */
export async function startAddPlan(page: PageScope, {year, student}: NewPlanOf): Promise<void> {
  const plans = page.get(TuitionPlansBloc)
  const choice = await showFeeTypeChooser(page, {yearId: year.id, studentId: student?.id})
  if (!choice) return
  const {feeType} = choice
  if (student?.id && feeType && year.id) {
    const plan = {student_user_id: student.id, template_id: feeType.id, academic_year_id: year.id}
    return saveOnce('plan-add', student.id, async () => {
      await plans.attachPlan(plan)
      showAppSnackbar(translate('Tuition plan created successfully'), 'success')
    })
  }
  void service(Router).push('/supervisor/tuition-plans/create', {
    academicYearId: year.id,
    academicYearName: year.name,
    studentUserId: student?.id,
    studentName: student?.name,
    templateId: feeType?.id,
    templateName: feeType?.name,
  })
}
