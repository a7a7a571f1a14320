import {addTarget, type ListedScope, removeTarget} from '#/features/announcement-composer/composerRules'
import {sectionChoice} from '#/features/announcement-composer/composerState'
import {useComposer} from '#/features/announcement-composer/useComposer'
import type {TargetChoice} from '#/features/post-types/targetScopes'
import type {SectionChoice} from '#/school/academic/records'
import {showGradePickerSheet} from '#/school/academic/showGradePickerSheet'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {chosenStudentLabel} from '#/school/students/records'
import {showStudentPickerSheet} from '#/school/students/showStudentPickerSheet'
import {teacherSectionsForSubject} from '#/school/subjects/teacherSubjects'
import {showTripTargetChooser} from '#/school/transport/showTripTargetChooser'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {usePage} from '#/state/useHolder'

/** Opens the sheets by which an audience is chosen, for each scope. */
export function usePickTargets() {
  const {t} = useTexts()
  const page = usePage()
  const session = useSession()
  const {composer, draft} = useComposer()
  const isTeacher = isCurrentUserTeacher(session)
  const [subject] = draft.selectedSubjects
  const allowedIds =
    isTeacher && subject
      ? new Set(teacherSectionsForSubject(session.teacherAssignments, subject.id).map(({id}) => id))
      : undefined

  const add = (scope: ListedScope, target: TargetChoice) =>
    composer.edit(before => addTarget(before, scope, target))
  const addSection = (section: SectionChoice, gradeName: string | undefined) =>
    add('SECTION', sectionChoice({...section, grade: gradeName ? {name: gradeName} : null}))

  /** All sections of a grade are the grade. With one grade or section chosen, more of the same kind follow. */
  async function pickGradeOrSectionTarget() {
    const ofSubject = draft.subjectGradeId
    if (isTeacher || ofSubject) {
      const section = await showSectionPickerSheet(page, {
        gradeId: isTeacher ? undefined : ofSubject,
        allowedIds,
      })
      if (section) addSection(section, section.grade?.name ?? draft.subjectGradeName)
      return
    }
    const grade = await showGradePickerSheet(page)
    if (!grade) return
    if (draft.selectedGrades.length > 0) return add('GRADE', {id: grade.id, label: grade.name})
    // An announcement for a subject cannot go to a whole grade.
    const mayBeAll = draft.selectedSections.length === 0 && !subject
    const allLabel = mayBeAll ? t('ann.scope.allSections') : undefined
    const section = await showSectionPickerSheet(page, {gradeId: grade.id, allLabel})
    if (section?.id) addSection(section, grade.name)
    else if (section) add('GRADE', {id: grade.id, label: grade.name})
  }

  const pickComposerStudents = () =>
    showStudentPickerSheet(page, {
      gradeId: subject && draft.subjectGradeId,
      allowedSectionIds: allowedIds,
      excludedUserIds: new Set(draft.selectedStudents.map(({id}) => id)),
      onAdd: student => add('STUDENT', {id: student.user_id, label: chosenStudentLabel(student)}),
      onRemove: userId => composer.edit(before => removeTarget(before, 'STUDENT', userId)),
    })

  async function pickComposerTripTemplate() {
    const chosen = await showTripTargetChooser(page)
    if (chosen) add('TRIP', {id: chosen.templateId, label: chosen.label})
  }
  return {pickGradeOrSectionTarget, pickComposerStudents, pickComposerTripTemplate}
}
