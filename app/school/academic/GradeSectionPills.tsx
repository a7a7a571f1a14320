import {FilterPill} from '#/components/FilterPill'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {doorIcon} from '#/icons/doorIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import type {GradeChoice, SectionChoice} from '#/school/academic/records'
import {showGradePickerSheet} from '#/school/academic/showGradePickerSheet'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {usePage} from '#/state/useHolder'

/** The grade or section to which a list is narrowed; without them it shows everybody. */
export interface PlaceChoice {
  readonly grade?: GradeChoice | undefined
  readonly section?: SectionChoice | undefined
}

interface GradeSectionPillsProps {
  place: PlaceChoice
  onChange: (place: PlaceChoice) => void
  /** The list's own grade, where it has one. */
  gradeId?: string | undefined
  /** The only sections that a teacher may choose. */
  allowedSectionIds?: ReadonlySet<string> | undefined
}

/** Narrow a list to a grade, and to one of its sections. Teachers choose among their own sections at once. */
export function GradeSectionPills({place, onChange, gradeId, allowedSectionIds}: GradeSectionPillsProps) {
  const {t} = useTexts()
  const page = usePage()
  const isTeacher = isCurrentUserTeacher(useSession())
  const {grade, section} = place

  const pickGrade = async () => {
    const picked = await showGradePickerSheet(page)
    if (picked) onChange({grade: picked, section: picked.id === grade?.id ? section : undefined})
  }
  const pickSection = async () => {
    const ofGrade = gradeId ?? grade?.id
    if (!ofGrade && !isTeacher) return showAppSnackbar(t('Select grade first'), 'warning')
    const picked = await showSectionPickerSheet(page, {gradeId: ofGrade, allowedIds: allowedSectionIds})
    if (picked) onChange({grade, section: picked})
  }
  const sectionLabel =
    section && [isTeacher && section.grade?.name, section.name].filter(Boolean).join('\u00A0—\u00A0')
  return (
    <>
      {gradeId || isTeacher ? null : (
        <FilterPill
          icon={graduationCapIcon}
          label={grade?.name ?? t('Grade')}
          isSelected={!!grade}
          opensList
          onPress={pickGrade}
          onClear={grade && (() => onChange({}))}
        />
      )}
      <FilterPill
        icon={doorIcon}
        label={sectionLabel ?? t('Section')}
        isSelected={!!section}
        opensList
        onPress={pickSection}
        onClear={section && (() => onChange({grade}))}
      />
    </>
  )
}
