import {View} from 'react-native'
import {Button} from '#/components/Button'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {RowName} from '#/components/rowName'
import {SectionHeader} from '#/components/SectionHeader'
import {SelectionField} from '#/components/SelectionField'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {CardPeriodPicker} from '#/features/report-cards/CardPeriodPicker'
import {cardPeriodOf} from '#/features/report-cards/cardPeriod'
import {ReportCardsBloc} from '#/features/report-cards/ReportCardsBloc'
import {arrowClockwiseIcon} from '#/icons/arrowClockwiseIcon'
import {certificateIcon} from '#/icons/certificateIcon'
import {notePencilIcon} from '#/icons/notePencilIcon'
import {studentIcon} from '#/icons/studentIcon'
import {trashIcon} from '#/icons/trashIcon'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {chosenStudentLabel, type StudentSummary} from '#/school/students/records'
import {showStudentPickerSheet} from '#/school/students/showStudentPickerSheet'
import {useLeavePage} from '#/session/useLeavePage'
import {useSession} from '#/session/useSession'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {useHolder, usePage} from '#/state/useHolder'

interface Remark {
  readonly text: string
  /** Deletes the stored remark. */
  readonly isCleared: boolean
}

const unchanged: Remark = {text: '', isCleared: false}

/** Issues one student's card, with remarks. */
export function GenerateReportCardScreen({extra}: ScreenProps<Pages['/supervisor/generate-report-card']>) {
  const {t} = useTexts()
  const page = usePage()
  const session = useSession()
  const cards = useHolder(ReportCardsBloc)
  const leave = useLeavePage()
  const form = useForm(
    ['report-card-generate', undefined],
    {
      student: undefined as StudentSummary | undefined,
      periodId: extra?.termId ?? session.currentTermId,
      ofTeacher: unchanged,
      ofSupervisor: unchanged,
    },
    {
      keptAs: ({student, ofTeacher, ofSupervisor}) => {
        const remark = ofTeacher.text || ofSupervisor.text
        return remark && student ? `${chosenStudentLabel(student)}: ${remark}` : remark
      },
    },
  )
  const {student, periodId, ofTeacher, ofSupervisor} = form.fields
  const period = cardPeriodOf(periodId, session)
  useFeedback(cards)

  const pickStudent = async () => {
    const section = await showSectionPickerSheet(page)
    const picked = section && (await showStudentPickerSheet(page, {sectionId: section.id}))
    if (!picked) return
    // A remark about one child must not stand on another's card.
    const isAnother = student && student.user_id !== picked.user_id
    form.change({student: picked, ...(isAnother && {ofTeacher: unchanged, ofSupervisor: unchanged})})
  }
  async function save() {
    if (!student) return showFieldRequiredWarning(t('field.student'))
    if (!period) return
    await cards.generateReportCard({
      ...period,
      student_user_id: student.user_id,
      ...(ofTeacher.isCleared
        ? {clear_teacher_remarks: true}
        : {teacher_remarks: ofTeacher.text.trim() || undefined}),
      ...(ofSupervisor.isCleared
        ? {clear_supervisor_remarks: true}
        : {supervisor_remarks: ofSupervisor.text.trim() || undefined}),
    })
    showAppSnackbar(t('Report card generated'), 'success')
    form.settle()
    leave()
  }
  return (
    <FormScreen
      form={form}
      title={t('Generate Report Card')}
      saveLabel={t('reportCard.bulk.issue')}
      saveIcon={certificateIcon}
      isReady={period !== undefined}
      onSave={save}
    >
      <SelectionField
        icon={studentIcon}
        label={t('field.student')}
        isRequired
        value={student && chosenStudentLabel(student)}
        hint={t('Select Student')}
        onPress={() => void pickStudent()}
      />
      <View style={stacked.tight}>
        <Text variant="label">{t('reportCard.bulk.period')}</Text>
        <CardPeriodPicker value={periodId} onChange={periodId => form.change({periodId})} />
      </View>
      <SectionHeader title={t('Remarks')}>
        <Text variant="label" tone="muted">
          {t('reportCard.remarksKeepHint')}
        </Text>
        <ReportCardRemarkField
          label={t('Teacher Remarks')}
          remark={ofTeacher}
          onChange={ofTeacher => form.change({ofTeacher})}
        />
        <ReportCardRemarkField
          label={t('Supervisor Remarks')}
          remark={ofSupervisor}
          onChange={ofSupervisor => form.change({ofSupervisor})}
        />
      </SectionHeader>
    </FormScreen>
  )
}

interface ReportCardRemarkFieldProps {
  label: string
  remark: Remark
  onChange: (remark: Remark) => void
}

function ReportCardRemarkField({label, remark, onChange}: ReportCardRemarkFieldProps) {
  const {t} = useTexts()
  const {text, isCleared} = remark
  return (
    <View style={stacked.tiny}>
      <TextField
        label={label}
        icon={notePencilIcon}
        lines={3}
        value={isCleared ? '' : text}
        hint={isCleared ? t('reportCard.clearStoredOn') : ''}
        isDisabled={isCleared}
        onChange={typed => onChange({text: typed, isCleared})}
      />
      <RowName name={label}>
        <Button
          look="plain"
          isFlush
          icon={isCleared ? arrowClockwiseIcon : trashIcon}
          label={t(isCleared ? 'Cancel' : 'reportCard.clearStored')}
          onPress={() => onChange({text, isCleared: !isCleared})}
        />
      </RowName>
    </View>
  )
}
