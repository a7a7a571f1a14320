import {useSession} from '#/session/useSession'
import {useLoad} from '#/state/useHolder'

/**
 * Loads what belongs to the school's present year: not before it is known which that is, and again when it or one
 * of the keys changes. Undefined when the school has none, or it cannot be had.
 */
export function useLoadOfYear(
  load: (yearId: string | undefined) => unknown,
  keys: readonly unknown[] = [],
): void {
  const {academicContextLoaded, scopeError, currentAcademicYearId} = useSession()
  const isSettled = academicContextLoaded || scopeError !== undefined
  useLoad(() => isSettled && load(currentAcademicYearId), [isSettled, currentAcademicYearId, ...keys])
}
