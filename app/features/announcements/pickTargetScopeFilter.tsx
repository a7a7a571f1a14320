import {openSheet} from '#/components/floating/openSheet'
import type {IconShape} from '#/components/Icon'
import {PickerSheet} from '#/components/PickerSheet'
import {joinedNames} from '#/features/announcements/AnnouncementDetails'
import {type AnnouncementListFilter, withScope} from '#/features/announcements/announcementListFilter'
import {targetScopeLabel} from '#/features/announcements/targetScopeLabel'
import type {TargetScope} from '#/features/post-types/targetScopes'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {busIcon} from '#/icons/busIcon'
import {doorIcon} from '#/icons/doorIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {userIcon} from '#/icons/userIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {showGradePickerSheet} from '#/school/academic/showGradePickerSheet'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {pickSubjectWithGrade} from '#/school/subjects/pickSubjectWithGrade'
import type {SubjectOfGrade} from '#/school/subjects/teacherSubjects'
import type {TeacherAssignmentItem} from '#/school/teacher-assignments/TeacherAssignmentsRepository'
import {useTexts} from '#/shell/texts/useTexts'
import type {PageScope} from '#/state/useHolder'

const scopes: readonly (readonly [TargetScope, IconShape])[] = [
  ['ALL', usersThreeIcon],
  ['GRADE', graduationCapIcon],
  ['SECTION', doorIcon],
  ['STUDENT', userIcon],
  ['TRIP', busIcon],
  ['SUBJECT', bookOpenIcon],
]

export const subjectChoiceOf = ({subject, gradeName}: SubjectOfGrade) => ({
  id: subject.id,
  name: joinedNames(subject.name, gradeName),
})

/** Asks for an audience, to list its announcements; undefined when one of the sheets is left. */
export async function pickTargetScopeFilter(
  page: PageScope,
  filter: AnnouncementListFilter,
  /** A teacher's classes: then only their subjects are offered. */
  assignments: readonly TeacherAssignmentItem[] | undefined,
): Promise<AnnouncementListFilter | undefined> {
  const targetScope = await openSheet<TargetScope>(page, close => (
    <TargetScopeSheet current={filter.targetScope} onPick={close} />
  ))
  if (targetScope === 'GRADE') {
    const grade = await showGradePickerSheet(page)
    return grade && withScope(filter, {targetScope, grade})
  }
  if (targetScope === 'SECTION') {
    const section = await showSectionPickerSheet(page)
    return (
      section && withScope(filter, {targetScope, section: {id: section.id, name: gradeSectionLabel(section)}})
    )
  }
  if (targetScope === 'SUBJECT') {
    const chosen = await pickSubjectWithGrade(page, assignments ? {assignments} : {})
    return chosen && withScope(filter, {targetScope, subject: subjectChoiceOf(chosen)})
  }
  return targetScope && withScope(filter, {targetScope})
}

interface TargetScopeSheetProps {
  current: TargetScope | undefined
  onPick: (scope: TargetScope) => void
}

function TargetScopeSheet({current, onPick}: TargetScopeSheetProps) {
  const texts = useTexts()
  return (
    <PickerSheet
      title={texts.t('Target Scope')}
      icon={usersThreeIcon}
      options={scopes.map(([scope, icon]) => ({
        key: scope,
        label: targetScopeLabel(scope, texts),
        icon,
        isChosen: scope === current,
        onPick: () => onPick(scope),
      }))}
    />
  )
}
