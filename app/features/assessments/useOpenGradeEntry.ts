import {AssessmentSetupBloc} from '#/features/assessments/AssessmentSetupBloc'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

interface MarkedAssessment {
  assessmentId?: string
  seriesId?: string
  termId: string | undefined
}

/** Asks for the section, and opens the page on which its marks are entered. */
export function useOpenGradeEntry(marked: MarkedAssessment): () => Promise<void> {
  const page = usePage()
  const {subject} = useHolderState(useHolder(AssessmentSetupBloc))
  const {teacherAssignments, teacherAssignmentsLoaded} = useSession()
  return async () => {
    if (!subject) return
    const own = teacherAssignments.filter(({subject_id}) => subject_id === subject.id)
    const section = await showSectionPickerSheet(page, {
      gradeId: subject.grade_id ?? undefined,
      allowedIds: teacherAssignmentsLoaded ? new Set(own.map(({section_id}) => section_id)) : undefined,
    })
    if (!section) return
    await service(Router).push('/supervisor/grade-entry', {
      subjectId: subject.id,
      subjectName: subject.name,
      sectionId: section.id,
      sectionName: gradeSectionLabel(section),
      ...marked,
    })
  }
}
