import {showSectionDeleteDialog} from '#/features/academic/showSectionDeleteDialog'
import {AcademicStructureBloc} from '#/school/academic/AcademicStructureBloc'
import type {SectionOption} from '#/school/academic/records'
import {hasOwnerAccess, hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useHolder, usePage} from '#/state/useHolder'

/** Deletes a section once the user has seen what is deleted with it; undefined for users who may not. */
export function useDeleteSection(section: SectionOption): (() => Promise<void>) | undefined {
  const page = usePage()
  const structure = useHolder(AcademicStructureBloc)
  const session = useSession()
  if (!hasPermission(session, 'SECTION_DELETE') || !hasOwnerAccess(session)) return undefined
  return async () => {
    const year = structure.state.years.find(({id}) => id === section.academic_year_id)
    const choice = await showSectionDeleteDialog(page, section, year?.name)
    if (choice) structure.deleteSection(section.id, choice.moveToSectionId)
  }
}
