import {View} from 'react-native'
import {ErrorNotice} from '#/components/ErrorNotice'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {formatAmount} from '#/components/format/formatAmount'
import {isolatedText} from '#/components/format/isolatedText'
import {NumberField} from '#/components/NumberField'
import {SectionHeader} from '#/components/SectionHeader'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {useForm} from '#/components/useForm'
import {TuitionTemplatesBloc} from '#/features/fee-types/TuitionTemplatesBloc'
import {addPlan} from '#/features/tuition-plans/addPlan'
import {describePlan} from '#/features/tuition-plans/describePlan'
import {NetAmount} from '#/features/tuition-plans/NetAmount'
import {
  type PlanCreateExtra,
  PlanPlaceFields,
  placeInput,
  useEnrollments,
  useOpenedPlace,
} from '#/features/tuition-plans/PlanPlaceFields'
import {TuitionPlansBloc} from '#/features/tuition-plans/TuitionPlansBloc'
import {warningIcon} from '#/icons/warningIcon'
import {useLacksYear} from '#/school/academic/useLacksYear'
import {feeAmountsOf} from '#/school/finance/feeAmountsOf'
import {leavePage} from '#/session/goBack'
import {useLeavePage} from '#/session/useLeavePage'
import {useTexts} from '#/shell/texts/useTexts'
import {wrapped} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

interface FeeTypePlanFormProps {
  extra: PlanCreateExtra
  templateId: string
}

/** Gives a student the plan of a fee type, whose amount and installments cannot be changed here. */
export function FeeTypePlanForm({extra, templateId}: FeeTypePlanFormProps) {
  const texts = useTexts()
  const colors = useColors()
  const {t} = texts
  const page = usePage()
  const plans = useHolder(TuitionPlansBloc)
  const templates = useHolder(TuitionTemplatesBloc)
  const leave = useLeavePage()
  const lacksYear = useLacksYear()
  const {template} = useHolderState(templates)
  const {status, error, reload} = useLoads(templates, 'template')
  const opened = {...useOpenedPlace(extra), discount: '', firstPayment: '', notes: ''}
  const place = [templateId, extra.studentUserId, extra.academicYearId].join(' ')
  const form = useForm(['fee-type-plan-save', place], opened, {
    isNew: true,
    list: async ({student, year}) =>
      student && year ? await plans.listPlansOfStudent(student.id, year.id) : [],
    describe: plan => describePlan(plan, texts),
  })
  const {fields: draft, change} = form
  const {enrollments, areKnown} = useEnrollments(draft)
  useFeedback(plans)
  useLoad(() => templates.loadTemplate(templateId), [templateId])
  const {discount, firstPayment, net, problem} = feeAmountsOf(template?.total_amount ?? 0, draft)
  const isOfOtherYear = template && draft.year && template.academic_year_id !== draft.year.id

  const save = async () => {
    const where = placeInput(draft)
    if (!where) return
    if (problem) return showAppSnackbar(t(problem), 'warning')
    const attach = () =>
      plans.attachPlan({
        ...where,
        template_id: templateId,
        ...(discount && {discount_amount: discount}),
        ...(firstPayment && {first_payment_amount: firstPayment}),
        ...(draft.notes.trim() && {notes: draft.notes.trim()}),
      })
    const add = () => form.add(attach)
    const student = draft.student!.name
    const made = await addPlan(page, {student, amount: net!, feeType: template, enrollments, add})
    if (made) leave(() => leavePage(where.academic_year_id))
  }
  return (
    <FormScreen
      form={form}
      title={t('Assign fees')}
      saveLabel={t('Assign fees')}
      onSave={save}
      isReady={!lacksYear && areKnown && template !== undefined}
    >
      {status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null}
      <SectionHeader title={t('field.student')}>
        <PlanPlaceFields place={draft} given={extra} onChange={change} />
      </SectionHeader>
      <SectionHeader title={`${t('Fee type')}: ${template?.name ?? extra.templateName ?? ''}`}>
        <View style={wrapped.small}>
          <Text grow="wrapping">{t('Total Amount')}</Text>
          <Text weight="bold">{template ? formatAmount(template.total_amount, texts) : '…'}</Text>
        </View>
        {isOfOtherYear ? (
          <TintedNoticeRow
            icon={warningIcon}
            text={t('tuition.otherYear', {year: isolatedText(template.academic_year.name)})}
            color={colors.warning}
          />
        ) : null}
        {template?.installments.map(({due_date, amount}, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two may be due on one day
          <View key={index} style={wrapped.small}>
            <Text tone="muted" grow="wrapping">
              {isolatedText(due_date.slice(0, 10))}
            </Text>
            <Text tone="muted">{formatAmount(amount, texts)}</Text>
          </View>
        ))}
        <NumberField
          isSum
          enterKeyHint="next"
          label={t('Discount Amount')}
          value={draft.discount}
          onChange={value => change({discount: value})}
        />
        <NumberField
          isSum
          enterKeyHint="next"
          label={`${t('First payment')} (${t('Optional')})`}
          value={draft.firstPayment}
          onChange={value => change({firstPayment: value})}
        />
        {template ? <NetAmount amount={net} problem={problem} /> : null}
      </SectionHeader>
      <TextField label={t('Notes')} lines={3} value={draft.notes} onChange={notes => change({notes})} />
    </FormScreen>
  )
}
