import {showGradePickerSheet} from '#/school/academic/showGradePickerSheet'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {classNameOf} from '#/school/students/records'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

interface ScopeChoice {
  readonly grade_id?: string | undefined
  readonly section_id?: string | undefined
  readonly label: string
}

/** Lets the user choose a whole grade or one of its sections; undefined when a sheet is left. */
export async function pickScopeChoice(page: PageScope): Promise<ScopeChoice | undefined> {
  const grade = await showGradePickerSheet(page)
  if (!grade) return undefined
  const allLabel = translate('ann.scope.allSections')
  const section = await showSectionPickerSheet(page, {gradeId: grade.id, allLabel})
  if (!section) return undefined
  return section.id
    ? {section_id: section.id, label: classNameOf({grade, section})}
    : {grade_id: grade.id, label: `${grade.name} — ${allLabel}`}
}
