import {useSession} from '#/session/useSession'

/** Whether the school has no year yet: until then no record can be saved that belongs to one. */
export function useLacksYear(): boolean {
  const {academicContextLoaded, currentAcademicYearId} = useSession()
  return academicContextLoaded && !currentAcademicYearId
}
