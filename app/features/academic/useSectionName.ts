import {AcademicStructureBloc} from '#/features/academic/AcademicStructureBloc'
import {gradeSectionLabel} from '#/features/academic/sectionLabel'
import {currentUserRole} from '#/session/SessionState'
import {useLoadOfYear} from '#/session/useLoadOfYear'
import {useSession} from '#/session/useSession'
import {useHolderState, useOwnHolder} from '#/state/useHolder'

/** What a section is called of which only the id is known; undefined until that has come. */
export function useSectionName(id: string | undefined): string | undefined {
  const session = useSession()
  const isTeacher = currentUserRole(session) === 'teacher'
  const structure = useOwnHolder(() => new AcademicStructureBloc())
  const {sections} = useHolderState(structure)
  useLoadOfYear(yearId => id && !isTeacher && structure.loadSections(yearId), [id, isTeacher])
  const known = isTeacher ? session.teacherAssignments.map(({section}) => section) : sections
  const section = known.find(one => one.id === id)
  return section && gradeSectionLabel(section)
}
