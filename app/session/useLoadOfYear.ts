import {useEffect} from 'react'
import {useSession} from '#/session/useSession'

/**
 * Loads what belongs to the school's present year, as soon as that is known, and again when the year or one of the keys
 * changes. The year is undefined where the school has none. `useLoadsOfYear` says when it could not be had.
 */
export function useLoadOfYear(
  load: (yearId: string | undefined) => unknown,
  keys: readonly unknown[] = [],
): void {
  const {academicContextLoaded: isKnown, currentAcademicYearId} = useSession()
  useEffect(() => {
    if (isKnown) load(currentAcademicYearId)
  }, [isKnown, currentAcademicYearId, ...keys])
}
