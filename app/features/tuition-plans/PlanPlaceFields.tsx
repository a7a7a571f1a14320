import {ErrorNotice} from '#/components/ErrorNotice'
import {showFieldRequiredWarning} from '#/components/floating/snackbar'
import {SelectionField} from '#/components/SelectionField'
import {TuitionPlansBloc} from '#/features/tuition-plans/TuitionPlansBloc'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {studentIcon} from '#/icons/studentIcon'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import {NoYearView} from '#/school/academic/NoYearView'
import {showAcademicYearPickerSheet} from '#/school/academic/showAcademicYearPickerSheet'
import {chosenStudentLabel} from '#/school/students/records'
import {showStudentPickerSheet} from '#/school/students/showStudentPickerSheet'
import type {Pages} from '#/shell/router/Pages'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

export type PlanCreateExtra = NonNullable<Pages['/supervisor/tuition-plans/create']>

interface Named {
  readonly id: string
  readonly name: string
}

interface PlanPlace {
  readonly student: Named | undefined
  readonly year: Named | undefined
}

/** The student and the year with which the page was opened; without a year, the present one. */
export function useOpenedPlace({
  studentUserId,
  studentName = '',
  academicYearId,
  academicYearName,
}: PlanCreateExtra): PlanPlace {
  const calendar = service(AcademicCalendarCubit)
  const {years} = useHolderState(calendar)
  useLoad(() => calendar.ensureYearsLoaded())
  const year = years.find(({id, is_current}) => (academicYearId ? id === academicYearId : is_current))
  const given = academicYearId ? {id: academicYearId, name: academicYearName || year?.name || ''} : undefined
  return {
    student: studentUserId ? {id: studentUserId, name: studentName} : undefined,
    year: given ?? (year && {id: year.id, name: year.name}),
  }
}

/** The place for the server; undefined when the user had to be told that a field is missing. */
export function placeInput({student, year}: PlanPlace) {
  if (!student) return showFieldRequiredWarning(translate('field.student'))
  if (!year) return showFieldRequiredWarning(translate('Academic Year'))
  return {student_user_id: student.id, academic_year_id: year.id}
}

/** The student's enrollments, loaded while the other fields are filled: a question about them then comes at once. */
export function useEnrollments({student, year}: PlanPlace) {
  const plans = useHolder(TuitionPlansBloc)
  const [studentId, yearId] = [student?.id, year?.id]
  useLoad(() => studentId && yearId && plans.loadEnrollments(studentId, yearId), [studentId, yearId])
  const {status} = useLoads(plans, 'enrollments')
  return {...useHolderState(plans), areKnown: !student || status === 'success'}
}

interface PlanPlaceFieldsProps {
  place: PlanPlace
  /** The page's argument, whose student and year cannot be changed. */
  given: PlanCreateExtra
  onChange: (place: Partial<PlanPlace>) => void
}

export function PlanPlaceFields({place, given, onChange}: PlanPlaceFieldsProps) {
  const {t} = useTexts()
  const page = usePage()
  const {status, error, reload} = useLoads(useHolder(TuitionPlansBloc), 'enrollments')
  const pickStudent = async () => {
    const student = await showStudentPickerSheet(page)
    if (student) onChange({student: {id: student.user_id, name: chosenStudentLabel(student)}})
  }
  const pickYear = async () => {
    const year = await showAcademicYearPickerSheet(page)
    if (year) onChange({year: {id: year.id, name: year.name}})
  }
  return (
    <>
      <NoYearView />
      <SelectionField
        isRequired
        icon={studentIcon}
        label={t('field.student')}
        hint={t('Select Student')}
        value={place.student?.name}
        isDisabled={!!given.studentUserId}
        onPress={pickStudent}
      />
      <SelectionField
        isRequired
        icon={calendarBlankIcon}
        label={t('Academic Year')}
        hint={t('Select Academic Year')}
        value={place.year?.name}
        isDisabled={!!given.academicYearId}
        onPress={pickYear}
      />
      {status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null}
    </>
  )
}
