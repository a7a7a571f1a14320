import {useState} from 'react'
import {showFieldRequiredWarning} from '#/components/floating/snackbar'
import {SelectionField} from '#/components/SelectionField'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {studentIcon} from '#/icons/studentIcon'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import {showAcademicYearPickerSheet} from '#/school/academic/showAcademicYearPickerSheet'
import {chosenStudentLabel} from '#/school/students/records'
import {showStudentPickerSheet} from '#/school/students/showStudentPickerSheet'
import type {Pages} from '#/shell/router/Pages'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolderState, useLoad, usePage} from '#/state/useHolder'

export type PlanCreateExtra = NonNullable<Pages['/supervisor/tuition-plans/create']>

interface Named {
  readonly id: string
  readonly name: string
}

/** Who pays, and for which year. What the page was opened with stays as it is. */
export function usePlanPlace({
  studentUserId,
  studentName,
  academicYearId,
  academicYearName,
}: PlanCreateExtra) {
  const {t} = useTexts()
  const calendar = service(AcademicCalendarCubit)
  const {years} = useHolderState(calendar)
  useLoad(() => calendar.ensureYearsLoaded())
  const [pickedStudent, setStudent] = useState<Named>()
  const [pickedYear, setYear] = useState<Named>()
  const nameOfYear = academicYearName || years.find(({id}) => id === academicYearId)?.name
  const student = studentUserId ? {id: studentUserId, name: studentName ?? ''} : pickedStudent
  const thisYear = years.find(({is_current}) => is_current)
  const year = academicYearId ? {id: academicYearId, name: nameOfYear ?? ''} : (pickedYear ?? thisYear)
  return {
    student,
    year,
    ...{setStudent, setYear},
    isStudentGiven: !!studentUserId,
    isYearGiven: !!academicYearId,
    hasPicked: !!pickedStudent || !!pickedYear,
    /** The place as the server wants it; undefined when the user had to be told that something is missing. */
    ask() {
      if (!student) return showFieldRequiredWarning(t('field.student'))
      if (!year) return showFieldRequiredWarning(t('Academic Year'))
      return {student_user_id: student.id, academic_year_id: year.id}
    },
  }
}

type PlanPlace = ReturnType<typeof usePlanPlace>

export function PlanPlaceFields({place}: {place: PlanPlace}) {
  const {t} = useTexts()
  const page = usePage()
  const pickStudent = async () => {
    const student = await showStudentPickerSheet(page)
    if (student) place.setStudent({id: student.user_id, name: chosenStudentLabel(student)})
  }
  const pickYear = async () => {
    const year = await showAcademicYearPickerSheet(page)
    if (year) place.setYear(year)
  }
  return (
    <>
      <SelectionField
        isRequired
        icon={studentIcon}
        label={t('field.student')}
        hint={t('Select Student')}
        value={place.student?.name}
        kept={[place.student, place.setStudent]}
        isDisabled={place.isStudentGiven}
        onPress={pickStudent}
      />
      <SelectionField
        isRequired
        icon={calendarBlankIcon}
        label={t('Academic Year')}
        hint={t('Select Academic Year')}
        value={place.year?.name}
        kept={[place.year, place.setYear]}
        isDisabled={place.isYearGiven}
        onPress={pickYear}
      />
    </>
  )
}
