import {useEffect} from 'react'
import {GradesAndSections, type KnownList} from '#/school/academic/GradesAndSections'
import type {GradeOption, SectionOption} from '#/school/academic/records'
import {SessionBloc} from '#/session/SessionBloc'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import {useHolderState} from '#/state/useHolder'
import type {Loads} from '#/state/useLoads'

/** The school's grades, and how their loading stands. */
export function useGrades(): {readonly grades: readonly GradeOption[]; readonly loads: Loads} {
  const {items, loads} = useKnown(service(GradesAndSections).grades)
  return {grades: items, loads}
}

/** The sections of a year, of the present one unless told otherwise, and how their loading stands. */
export function useSections(
  yearId?: string,
  isWanted = true,
): {readonly sections: readonly SectionOption[]; readonly loads: Loads} {
  const {academicContextLoaded, currentAcademicYearId, scopeError} = useSession()
  const isYearKnown = yearId !== undefined || academicContextLoaded
  const sections = service(GradesAndSections).sectionsOf(yearId ?? currentAcademicYearId)
  const {items, loads} = useKnown(sections, isWanted && isYearKnown)
  if (isYearKnown || !scopeError) return {sections: items, loads}
  const reload = async () => service(SessionBloc).retryScope()
  return {sections: [], loads: {status: 'failure', error: scopeError, reload}}
}

/** Shows the known list at once, and loads it again unseen. */
function useKnown<Item>(known: KnownList<Item>, isWanted = true) {
  const {value, error} = useHolderState(known)
  useEffect(() => (isWanted ? known.show() : undefined), [known, isWanted])
  const loads: Loads = {
    status: value ? 'success' : error ? 'failure' : 'loading',
    error,
    reload: () => known.reload(),
  }
  return {items: value ?? [], loads}
}
