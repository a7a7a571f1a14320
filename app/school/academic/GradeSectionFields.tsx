import {View} from 'react-native'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {SelectionField} from '#/components/SelectionField'
import {doorIcon} from '#/icons/doorIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import type {GradeChoice} from '#/school/academic/records'
import {showGradePickerSheet} from '#/school/academic/showGradePickerSheet'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {useTexts} from '#/shell/texts/useTexts'
import {usePage} from '#/state/useHolder'

interface GradeSectionFieldsProps {
  grade: GradeChoice | undefined
  section: GradeChoice | undefined
  /** Offers to leave the student without a grade. */
  isGradeOptional?: boolean
  /** Offers the sections of this year, not of the present one. */
  yearId?: string | undefined
  onGradePicked: (grade: GradeChoice | undefined) => void
  onSectionPicked: (section: GradeChoice | undefined) => void
}

/** Fields for a student's grade, and mostly a section of it. */
export function GradeSectionFields({
  grade,
  section,
  isGradeOptional = false,
  yearId,
  onGradePicked,
  onSectionPicked,
}: GradeSectionFieldsProps) {
  const {t} = useTexts()
  const page = usePage()
  const pickGrade = async () => {
    const picked = await showGradePickerSheet(page, isGradeOptional ? {allLabel: t('Without grade')} : {})
    if (picked) onGradePicked(picked.id ? picked : undefined)
  }
  const pickSection = async () => {
    if (!grade) return showAppSnackbar(t('Select grade first'), 'warning')
    const sections = {gradeId: grade.id, yearId, allLabel: t('Without section')}
    const picked = await showSectionPickerSheet(page, sections)
    if (picked) onSectionPicked(picked.id ? {id: picked.id, name: picked.name} : undefined)
  }
  return (
    <>
      <SelectionField
        label={t('Grade')}
        hint={t(isGradeOptional ? 'Without grade' : 'Select grade')}
        icon={graduationCapIcon}
        value={grade?.name}
        onPress={pickGrade}
      />
      {/* A tap on the field says what is missing, so the field itself is not disabled. */}
      <View role="group" aria-disabled={!grade} style={{opacity: grade ? 1 : 0.55}}>
        <SelectionField
          label={t('Section')}
          hint={t('Without section')}
          icon={doorIcon}
          value={section?.name}
          onPress={pickSection}
        />
      </View>
    </>
  )
}
