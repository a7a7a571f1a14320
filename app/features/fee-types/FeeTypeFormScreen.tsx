import {useState} from 'react'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {keepFromTelling, savedFor} from '#/components/floating/tellFailure'
import {useFeedback} from '#/components/floating/useFeedback'
import {formatAmount} from '#/components/format/formatAmount'
import {isolatedName} from '#/components/format/isolatedText'
import {termKindLabel} from '#/components/format/termLabels'
import {IconButton} from '#/components/IconButton'
import {IconLine} from '#/components/IconLine'
import {NumberField} from '#/components/NumberField'
import {SectionHeader} from '#/components/SectionHeader'
import {SelectionField} from '#/components/SelectionField'
import {SwitchRow} from '#/components/SwitchRow'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {type Form, useForm} from '#/components/useForm'
import {useIsLeft} from '#/components/useIsLeft'
import {confirmApplyToExistingPlans} from '#/features/fee-types/confirmApplyToExistingPlans'
import {
  chooseGradeOfFee,
  chooseSubjectOfFee,
  type FeeTypeDraft,
  feeTypeChangesOf,
  feeTypeDraftOf,
  hasNewTerms,
  newFeeTypeOf,
  totalIn,
} from '#/features/fee-types/feeTypeForm'
import type {TuitionTemplateInfo} from '#/features/fee-types/feeTypes'
import {TuitionTemplatesBloc} from '#/features/fee-types/TuitionTemplatesBloc'
import {bellIcon} from '#/icons/bellIcon'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {tagIcon} from '#/icons/tagIcon'
import {trashIcon} from '#/icons/trashIcon'
import {warningIcon} from '#/icons/warningIcon'
import {NoYearView} from '#/school/academic/NoYearView'
import {showGradePickerSheet} from '#/school/academic/showGradePickerSheet'
import {TermOfEnrollment} from '#/school/academic/TermOfEnrollment'
import {useLacksYear} from '#/school/academic/useLacksYear'
import {InstallmentScheduleEditor} from '#/school/finance/InstallmentScheduleEditor'
import {validateInstallmentSchedule} from '#/school/finance/installmentRows'
import {useShownYear} from '#/school/finance/useShownYear'
import {showSubjectPickerSheet} from '#/school/subjects/showSubjectPickerSheet'
import {failureCodeOf} from '#/session/AppException'
import {isSubjectBasedSchool} from '#/session/SessionState'
import {useLeavePage} from '#/session/useLeavePage'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, usePage} from '#/state/useHolder'

/** Adds a fee type, or changes it, on request with the students' plans. */
export function FeeTypeFormScreen({extra: feeType}: ScreenProps<TuitionTemplateInfo | undefined>) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const templates = useHolder(TuitionTemplatesBloc)
  const opened = feeTypeDraftOf(feeType)
  const lacksYear = useLacksYear()
  const {name: presentYear} = useShownYear()
  const form = useForm(['template-save', feeType?.id], opened, {
    isNew: !feeType,
    list: () => templates.listTemplates(),
    describe: one => [one.name, formatAmount(one.total_amount, texts)],
  })
  const {fields: draft, change} = form
  const {save, isHalfDone} = useSaveFeeType(form, feeType, opened)
  return (
    <FormScreen
      form={form}
      title={t(feeType ? 'Fee type' : 'Add a fee type')}
      subtitle={feeType ? feeType.academic_year.name : presentYear}
      actions={feeType && <DeleteButton feeType={feeType} />}
      isReady={!lacksYear || !!feeType}
      onSave={() => savedFor(isolatedName(draft.name), save())}
    >
      {feeType ? null : <NoYearView />}
      {isHalfDone ? (
        <TintedNoticeRow icon={warningIcon} text={t('tuition.notApplied')} color={colors.warning} />
      ) : null}
      <SectionHeader title={t('Fee type')}>
        <TextField
          isRequired
          autoFocus={!feeType}
          enterKeyHint="next"
          icon={tagIcon}
          label={t('Fee type name')}
          value={draft.name}
          onChange={name => change({name})}
        />
        <ForWhom draft={draft} feeType={feeType} onChange={change} />
      </SectionHeader>
      <SectionHeader title={t('Amount')}>
        <NumberField
          isSum
          isRequired
          enterKeyHint="next"
          label={t('Total Amount')}
          value={draft.total_amount}
          onChange={total_amount => change({total_amount})}
        />
        <TextField label={t('Notes')} lines={2} value={draft.notes} onChange={notes => change({notes})} />
        {feeType ? (
          <SwitchRow
            title={t('Active')}
            detail={t('tuition.isActive')}
            value={draft.is_active}
            onChange={is_active => change({is_active})}
          />
        ) : null}
      </SectionHeader>
      <SectionHeader title={t('Installment schedule')}>
        <IconLine icon={bellIcon} text={t('Payment reminders are built on this schedule')} />
        <InstallmentScheduleEditor
          rows={draft.rows}
          target={totalIn(draft)}
          onChange={rows => change({rows})}
        />
      </SectionHeader>
    </FormScreen>
  )
}

function useSaveFeeType(
  {fields: draft, add}: Form<FeeTypeDraft, TuitionTemplateInfo>,
  feeType: TuitionTemplateInfo | undefined,
  opened: FeeTypeDraft,
) {
  const {t} = useTexts()
  const page = usePage()
  const templates = useHolder(TuitionTemplatesBloc)
  const [halfSaved, setHalfSaved] = useState<FeeTypeDraft>()
  useFeedback(templates)

  const leave = useLeavePage()
  const isLeft = useIsLeft()
  const update = async (id: string) => {
    const asks = hasNewTerms(opened, draft)
    const applies = asks && (await confirmApplyToExistingPlans(page, id, isLeft))
    if (applies === undefined) return
    const changes = feeTypeChangesOf(halfSaved ?? opened, draft)
    if (changes) await templates.updateTemplate({id, ...changes})
    if (!applies) {
      showAppSnackbar(t('Operation completed'), 'success')
      return leave()
    }
    const applied = await templates.applyTemplate(id).catch(error => {
      // The form stays open, and asks again.
      setHalfSaved(draft)
      throw error
    })
    const {plans_to_update: updated, plans_customized_skipped: skipped} = applied
    const about = (said: string) => `${isolatedName(draft.name)}\n${said}`
    if (skipped > 0)
      showAppSnackbar(about(t('tuition.templateAppliedSkipped', {updated, skipped})), 'warning')
    else showAppSnackbar(about(t('tuition.templateApplied', {count: updated})), 'success')
    leave()
  }
  const save = async () => {
    if (!draft.name.trim()) return showFieldRequiredWarning(t('Fee type name'))
    const total = totalIn(draft)
    if (total <= 0) return showFieldRequiredWarning(t('Total Amount'))
    const problem =
      !feeType || hasNewTerms(opened, draft) ? validateInstallmentSchedule(draft.rows, total) : undefined
    if (problem) return showAppSnackbar(t(problem), 'warning')
    if (feeType) return update(feeType.id)
    await add(() => templates.createTemplate(newFeeTypeOf(draft)))
    showAppSnackbar(t('Operation completed'), 'success')
    leave()
  }
  return {save, isHalfDone: halfSaved !== undefined}
}

interface ForWhomProps {
  draft: FeeTypeDraft
  feeType: TuitionTemplateInfo | undefined
  onChange: (change: Partial<FeeTypeDraft>) => void
}

/** The grade or subject that pays the fee. It cannot be changed later: plans were made by it. */
function ForWhom({draft, feeType, onChange}: ForWhomProps) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const session = useSession()
  const {grade, subject} = draft
  const isNew = !feeType
  const pickGrade = async () => {
    const picked = await showGradePickerSheet(page, {allLabel: t('Without grade')})
    if (picked) onChange(chooseGradeOfFee(picked))
  }
  const pickSubject = async () => {
    const picked = await showSubjectPickerSheet(page)
    if (picked) onChange(chooseSubjectOfFee(picked))
  }
  return (
    <>
      {subject ? null : (
        <SelectionField
          icon={graduationCapIcon}
          label={t('Grade')}
          value={grade?.name ?? t('Without grade')}
          isDisabled={!isNew}
          onPress={pickGrade}
        />
      )}
      {grade && isNew ? (
        <TermOfEnrollment
          yearId={session.currentAcademicYearId}
          termId={draft.termId}
          onChange={termId => onChange({termId})}
        />
      ) : null}
      {grade && feeType?.term ? (
        <Text tone="muted">{termKindLabel(feeType.term.semester, texts)}</Text>
      ) : null}
      {grade ? (
        <SwitchRow
          title={t('Default fee for the grade')}
          value={draft.is_default}
          onChange={is_default => onChange({is_default})}
        />
      ) : null}
      {!grade && (subject || isSubjectBasedSchool(session)) ? (
        <SelectionField
          icon={bookOpenIcon}
          label={t('Subject')}
          hint={t('Select a subject')}
          value={subject?.name}
          isDisabled={!isNew}
          onPress={pickSubject}
          onClear={isNew ? () => onChange({subject: undefined}) : undefined}
        />
      ) : null}
    </>
  )
}

function DeleteButton({feeType: {id, name}}: {feeType: TuitionTemplateInfo}) {
  const {t} = useTexts()
  const page = usePage()
  const templates = useHolder(TuitionTemplatesBloc)
  const leave = useLeavePage()
  const remove = async () => {
    const isSure = await confirmDeletion(page, {
      subject: name,
      message: t('Delete this fee type? This cannot be undone.'),
      confirmLabel: t('Delete'),
    })
    if (!isSure) return
    await saveOnce('template-delete', id, async () => {
      try {
        await templates.deleteTemplate(id)
      } catch (error) {
        if (failureCodeOf(error) !== 'TEMPLATE_HAS_PLANS') throw error
        keepFromTelling(error)
        return showAppSnackbar(
          t('This fee type has linked plans — deactivate it instead of deleting'),
          'warning',
        )
      }
      showAppSnackbar(t('Operation completed'), 'success')
      leave()
    })
  }
  return <IconButton icon={trashIcon} label={t('Delete fee type')} onPress={remove} />
}
