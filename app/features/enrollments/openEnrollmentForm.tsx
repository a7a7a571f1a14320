import {View} from 'react-native'
import {changedFields} from '#/components/changedFields'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showFieldRequiredWarning} from '#/components/floating/snackbar'
import {schoolToday} from '#/components/format/dates'
import {LabelValueText} from '#/components/LabelValueText'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SelectionField} from '#/components/SelectionField'
import {useForm} from '#/components/useForm'
import {useShownList} from '#/components/useShownList'
import {maySeeFees} from '#/features/enrollments/maySeeFees'
import {modes} from '#/features/enrollments/modes'
import {
  type EnrollmentMode,
  enrollmentTitle,
  modeOf,
  openYearsOf,
  type StudentEnrollmentInfo,
} from '#/features/enrollments/records'
import {StudentEnrollmentsCubit} from '#/features/enrollments/StudentEnrollmentsCubit'
import {tellOfKeptFee} from '#/features/enrollments/tellOfKeptFee'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import {GradeSectionFields} from '#/school/academic/GradeSectionFields'
import type {AcademicYearInfo} from '#/school/academic/records'
import {TermOfEnrollment} from '#/school/academic/TermOfEnrollment'
import {showSubjectPickerSheet} from '#/school/subjects/showSubjectPickerSheet'
import {isSubjectBasedSchool} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {type PageScope, useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** Adds an enrollment, or changes grade, section and duration of the given one. */
export const openEnrollmentForm = (
  page: PageScope,
  studentUserId: string,
  enrollment?: StudentEnrollmentInfo,
): Promise<unknown> =>
  openSheet(page, close => (
    <EnrollmentFormSheet studentUserId={studentUserId} enrollment={enrollment} onClose={close} />
  ))

interface Named {
  readonly id: string
  readonly name: string
}

interface EnrollmentFormSheetProps {
  studentUserId: string
  enrollment: StudentEnrollmentInfo | undefined
  onClose: () => void
}

function EnrollmentFormSheet({studentUserId, enrollment, onClose}: EnrollmentFormSheetProps) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const enrollments = useHolder(StudentEnrollmentsCubit)
  const session = useSession()
  const openYears = useOpenYears()
  const years = enrollment ? [enrollment.academic_year] : openYears
  const opened = {
    mode: enrollment ? modeOf(enrollment) : ('GRADE' as EnrollmentMode),
    chosenYearId: enrollment?.academic_year_id,
    termId: enrollment?.term_id ?? undefined,
    grade: (enrollment?.grade ?? undefined) as Named | undefined,
    section: (enrollment?.section ?? undefined) as Named | undefined,
    subject: undefined as Named | undefined,
  }
  const form = useForm(['enrollment-save', enrollment?.id ?? studentUserId], opened, {
    isNew: !enrollment,
    ...useShownList(enrollments, 'enrollments'),
    describe: one => [enrollmentTitle(one, texts), t(modes[modeOf(one)].label), one.academic_year.name],
  })
  const {mode, chosenYearId, termId, grade, section, subject} = form.fields
  const yearId = chosenYearId ?? years[0]?.id ?? session.currentAcademicYearId

  const save = async () => {
    if (mode === 'GRADE' && !grade) return showFieldRequiredWarning(t('Grade'))
    if (mode === 'SUBJECT' && !subject) return showFieldRequiredWarning(t('Subject'))
    if (enrollment) {
      // A section or a term that is no longer chosen is emptied.
      const place = {grade_id: grade?.id, section_id: section?.id ?? null, term_id: termId ?? null}
      const changes = changedFields(enrollment, place)
      const updated = changes && (await enrollments.updateEnrollment({id: enrollment.id, ...changes}))
      onClose()
      if (updated && changes.grade_id && maySeeFees(session)) void tellOfKeptFee(page, updated)
    } else {
      const inYear = {academic_year_id: yearId, term_id: termId}
      const subjects = {
        GRADE: {...inYear, grade_id: grade?.id, section_id: section?.id},
        SUBJECT: {subject_id: subject?.id},
        BUS: {...inYear, bus: true},
      }
      const added = {student_user_id: studentUserId, ...subjects[mode]}
      await form.add(() => enrollments.createEnrollment(added))
      onClose()
    }
  }
  const offered = (['GRADE', 'SUBJECT', 'BUS'] as const).filter(
    option => option !== 'SUBJECT' || isSubjectBasedSchool(session),
  )
  return (
    <FormSheet
      form={form}
      title={t(enrollment ? 'enroll.edit' : 'enroll.add')}
      onSave={save}
      onCancel={onClose}
    >
      {enrollment ? null : (
        <SegmentedChoice
          label={t('enroll.title')}
          options={offered.map(value => ({value, label: t(modes[value].label), icon: modes[value].icon}))}
          value={mode}
          onChange={mode => form.change({mode})}
        />
      )}
      {mode === 'SUBJECT' ? (
        <SubjectField subject={subject} onChange={subject => form.change({subject})} />
      ) : (
        <>
          {years.length > 0 ? (
            <View style={stacked.tight}>
              <LabelValueText text={t('Academic Year')} />
              <SegmentedChoice
                label={t('Academic Year')}
                options={years.map(({id, name}) => ({value: id, label: name}))}
                value={yearId}
                isDisabled={!!enrollment}
                onChange={id => {
                  if (id === yearId) return
                  form.change({chosenYearId: id, termId: undefined, section: undefined})
                }}
              />
            </View>
          ) : null}
          <TermOfEnrollment yearId={yearId} termId={termId} onChange={termId => form.change({termId})} />
        </>
      )}
      {mode === 'GRADE' ? (
        <GradeSectionFields
          yearId={yearId}
          grade={grade}
          section={section}
          onGradePicked={picked =>
            form.change({grade: picked, ...(picked?.id !== grade?.id && {section: undefined})})
          }
          onSectionPicked={section => form.change({section})}
        />
      ) : null}
    </FormSheet>
  )
}

function useOpenYears(): readonly AcademicYearInfo[] {
  const calendar = service(AcademicCalendarCubit)
  const {years} = useHolderState(calendar)
  useLoad(() => calendar.ensureYearsLoaded())
  return openYearsOf(years, schoolToday())
}

function SubjectField({subject, onChange}: {subject: Named | undefined; onChange: (subject: Named) => void}) {
  const {t} = useTexts()
  const page = usePage()
  const pick = async () => {
    const picked = await showSubjectPickerSheet(page, {currentTermOnly: true})
    if (picked) onChange(picked)
  }
  return (
    <SelectionField
      isRequired
      label={t('Subject')}
      hint={t('Select a subject')}
      icon={bookOpenIcon}
      value={subject?.name}
      onPress={pick}
    />
  )
}
