import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {useForm} from '#/components/useForm'
import {planAmountsOf} from '#/features/tuition-plans/planAmounts'
import {saveMoneyOf} from '#/features/tuition-plans/saveMoneyOf'
import {TuitionPlanDetailBloc} from '#/features/tuition-plans/TuitionPlanDetailBloc'
import {InstallmentScheduleEditor} from '#/school/finance/InstallmentScheduleEditor'
import {
  isScheduleChanged,
  rowsOf,
  toInstallmentInputs,
  validateInstallmentSchedule,
} from '#/school/finance/installmentRows'
import type {TuitionPlanInfo} from '#/school/finance/records'
import {studentNameOf} from '#/session/studentNameOf'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder} from '#/state/useHolder'

/** Changes the installments of a plan. */
export const openInstallmentScheduleSheet = (page: PageScope, plan: TuitionPlanInfo) =>
  openSheet(page, close => <InstallmentScheduleSheet plan={plan} onClose={close} />)

function InstallmentScheduleSheet({plan, onClose}: {plan: TuitionPlanInfo; onClose: () => void}) {
  const {t} = useTexts()
  const detail = useHolder(TuitionPlanDetailBloc)
  const opened = rowsOf(plan.installments)
  const form = useForm(['plan-schedule', plan.id], {rows: opened})
  const {rows} = form.fields
  const save = async () => {
    // An unchanged schedule is not saved: a plan with a schedule of its own no longer follows its fee type.
    if (!isScheduleChanged(opened, rows)) return onClose()
    const problem = validateInstallmentSchedule(rows, plan.total_amount)
    if (problem) return showAppSnackbar(t(problem), 'warning')
    const schedule = {tuition_plan_id: plan.id, installments: toInstallmentInputs(rows)}
    const {net} = planAmountsOf(plan)
    await saveMoneyOf(studentNameOf(plan), net, 'Tuition plan updated successfully', () =>
      detail.setSchedule(schedule),
    )
    onClose()
  }
  return (
    <FormSheet form={form} title={t('Installment schedule')} onSave={save} onCancel={onClose}>
      <InstallmentScheduleEditor
        rows={rows}
        target={plan.total_amount}
        onChange={rows => form.change({rows})}
      />
    </FormSheet>
  )
}
