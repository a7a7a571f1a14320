import {AcademicStructureBloc} from '#/school/academic/AcademicStructureBloc'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {useLoadOfYear} from '#/session/useLoadOfYear'
import {useSession} from '#/session/useSession'
import {useHolderState, useOwnHolder} from '#/state/useHolder'

/**
 * What the year's sections are called, with their grades, by their ids: for records that know only the section.
 * Those that cannot be had, or not yet, are missing.
 */
export function useSectionLabels(): ReadonlyMap<string, string> {
  const session = useSession()
  const isTeacher = isCurrentUserTeacher(session)
  const structure = useOwnHolder(() => new AcademicStructureBloc())
  const {sections} = useHolderState(structure)
  useLoadOfYear(yearId => !isTeacher && structure.loadSections(yearId), [isTeacher])
  const known = isTeacher ? session.teacherAssignments.map(({section}) => section) : sections
  return new Map(known.map(section => [section.id, gradeSectionLabel(section)]))
}
