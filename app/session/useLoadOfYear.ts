import {useSession} from '#/session/useSession'
import {useLoad} from '#/state/useHolder'

/**
 * Loads what belongs to the school's present year: not before it is known which that is, and again when it or one
 * of the keys changes. Undefined when the school has none. When it cannot be had, `useLoadsOfYear` says so.
 */
export function useLoadOfYear(
  load: (yearId: string | undefined) => unknown,
  keys: readonly unknown[] = [],
): void {
  const {academicContextLoaded: isKnown, currentAcademicYearId} = useSession()
  useLoad(() => isKnown && load(currentAcademicYearId), [isKnown, currentAcademicYearId, ...keys])
}
