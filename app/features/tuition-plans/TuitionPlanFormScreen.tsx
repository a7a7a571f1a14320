import {useState} from 'react'
import {changedFields} from '#/components/changedFields'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {NumberField} from '#/components/NumberField'
import {SectionHeader} from '#/components/SectionHeader'
import {TextField} from '#/components/TextField'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {useForm} from '#/components/useForm'
import {addPlan} from '#/features/tuition-plans/addPlan'
import {describePlan} from '#/features/tuition-plans/describePlan'
import {FeeTypePlanForm} from '#/features/tuition-plans/FeeTypePlanForm'
import {NetAmount} from '#/features/tuition-plans/NetAmount'
import {
  type PlanCreateExtra,
  PlanPlaceFields,
  placeInput,
  useEnrollments,
  useOpenedPlace,
} from '#/features/tuition-plans/PlanPlaceFields'
import {saveMoneyOf} from '#/features/tuition-plans/saveMoneyOf'
import {TuitionPlansBloc} from '#/features/tuition-plans/TuitionPlansBloc'
import {warningIcon} from '#/icons/warningIcon'
import {useLacksYear} from '#/school/academic/useLacksYear'
import {feeAmountsOf} from '#/school/finance/feeAmountsOf'
import {InstallmentScheduleEditor} from '#/school/finance/InstallmentScheduleEditor'
import {
  type InstallmentDraftRow,
  isScheduleChanged,
  rowsOf,
  toInstallmentInputs,
  validateInstallmentSchedule,
} from '#/school/finance/installmentRows'
import type {TuitionPlanInfo} from '#/school/finance/records'
import {leavePage} from '#/session/goBack'
import {studentNameOf} from '#/session/studentNameOf'
import {useLeavePage} from '#/session/useLeavePage'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, usePage} from '#/state/useHolder'

/** Adds a student's plan: by a fee type, or with an amount and installments of its own. */
export const TuitionPlanCreateScreen = ({extra = {}}: ScreenProps<PlanCreateExtra | undefined>) =>
  extra.templateId ? (
    <FeeTypePlanForm extra={extra} templateId={extra.templateId} />
  ) : (
    <CustomPlanForm extra={extra} />
  )

export const TuitionPlanEditScreen = ({extra: plan}: ScreenProps<TuitionPlanInfo>) => (
  <CustomPlanForm plan={plan} extra={{}} />
)

interface PlanDraft {
  readonly total: string
  readonly discount: string
  readonly notes: string
  readonly rows: readonly InstallmentDraftRow[]
}

const draftOf = (plan: TuitionPlanInfo | undefined): PlanDraft => ({
  total: plan?.total_amount.toFixed(2) ?? '',
  discount: plan?.discount_amount.toFixed(2) ?? '',
  notes: plan?.notes ?? '',
  rows: rowsOf(plan?.installments ?? []),
})

function CustomPlanForm({plan, extra}: {plan?: TuitionPlanInfo; extra: PlanCreateExtra}) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const page = usePage()
  const plans = useHolder(TuitionPlansBloc)
  const leave = useLeavePage()
  const lacksYear = useLacksYear()
  const opened = {...useOpenedPlace(extra), ...draftOf(plan)}
  const place = plan?.id ?? [extra.studentUserId, extra.academicYearId].join(' ')
  const form = useForm(['plan-save', place], opened, {
    isNew: !plan,
    list: async ({student, year}) =>
      student && year ? await plans.listPlansOfStudent(student.id, year.id) : [],
    describe: one => describePlan(one, texts),
  })
  const {fields: draft, change} = form
  const {enrollments, areKnown} = useEnrollments(draft)
  /** The plan with its new amount, where the installments could not be saved too. */
  const [halfSaved, setHalfSaved] = useState<TuitionPlanInfo>()
  useFeedback(plans)
  const total = parseDecimalInput(draft.total)
  const {discount, net, problem} = feeAmountsOf(total ?? 0, {discount: draft.discount, firstPayment: ''})

  const create = async () => {
    const where = placeInput(draft)
    if (!where || !isSound()) return
    const create = () =>
      plans.createPlan({
        ...where,
        total_amount: total!,
        ...(discount && {discount_amount: discount}),
        ...(draft.notes.trim() && {notes: draft.notes.trim()}),
        ...(draft.rows.length > 0 && {installments: toInstallmentInputs(draft.rows)}),
      })
    const add = () => form.add(create)
    const student = draft.student!.name
    const made = await addPlan(page, {student, amount: net!, feeType: undefined, enrollments, add})
    if (made) leave(() => leavePage(where.academic_year_id))
  }
  const update = async (before: TuitionPlanInfo) => {
    const fields = {total_amount: total!, discount_amount: discount!, notes: draft.notes}
    const changes = changedFields(before, fields)
    // The amount is saved first: the new installments add up to it.
    const updated = changes && (await plans.updatePlan({id: before.id, ...changes}))
    if (halfSaved || isScheduleChanged(opened.rows, draft.rows)) {
      const schedule = {tuition_plan_id: before.id, installments: toInstallmentInputs(draft.rows)}
      await plans.setSchedule(schedule).catch(error => {
        if (updated) setHalfSaved(updated)
        throw error
      })
    }
  }
  const save = async () => {
    if (!plan) return create()
    if (!isSound()) return
    await saveMoneyOf(studentNameOf(plan), net!, 'Tuition plan updated successfully', () =>
      update(halfSaved ?? plan),
    )
    leave()
  }
  /** After a false answer, the user has been told the problem. */
  const isSound = () => {
    if (!total) return void showFieldRequiredWarning(t('Total Amount'))
    const wrong = problem ?? validateInstallmentSchedule(draft.rows, total)
    if (wrong) showAppSnackbar(t(wrong), 'warning')
    return !wrong
  }
  return (
    <FormScreen
      form={form}
      title={t(plan ? 'Edit Tuition Plan' : 'Assign fees')}
      saveLabel={t(plan ? 'Save' : 'Assign fees')}
      isReady={!!plan || (!lacksYear && areKnown)}
      onSave={save}
    >
      {plan ? null : (
        <SectionHeader title={t('field.student')}>
          <PlanPlaceFields place={draft} given={extra} onChange={change} />
        </SectionHeader>
      )}
      <SectionHeader title={t('Amount')}>
        <NumberField
          isSum
          isRequired
          enterKeyHint="next"
          label={t('Total Amount')}
          value={draft.total}
          onChange={value => change({total: value})}
        />
        <NumberField
          isSum
          enterKeyHint="next"
          label={t('Discount Amount')}
          value={draft.discount}
          onChange={value => change({discount: value})}
        />
        {total ? <NetAmount amount={net} problem={problem} /> : null}
      </SectionHeader>
      <SectionHeader title={t('Installment schedule')}>
        {halfSaved ? (
          <TintedNoticeRow icon={warningIcon} text={t('tuition.scheduleNotSaved')} color={colors.warning} />
        ) : null}
        <InstallmentScheduleEditor rows={draft.rows} target={total ?? 0} onChange={rows => change({rows})} />
      </SectionHeader>
      <TextField label={t('Notes')} lines={3} value={draft.notes} onChange={notes => change({notes})} />
    </FormScreen>
  )
}
