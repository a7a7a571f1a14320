import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import type {TermInfo} from '#/school/academic/records'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import {useHolderState, useLoad} from '#/state/useHolder'
import type {Loads} from '#/state/useLoads'

/** The terms of the present year, and how their loading stands. */
export function useTermsOfYear(): {readonly terms: readonly TermInfo[]; readonly loads: Loads} {
  const {currentAcademicYearId: yearId, academicContextLoaded} = useSession()
  const calendar = service(AcademicCalendarCubit)
  const {termsByYear, error} = useHolderState(calendar)
  const ofYear = yearId ? termsByYear.get(yearId) : undefined
  const reload = async () => yearId && calendar.ensureTermsLoaded(yearId)
  useLoad(reload, [yearId, ofYear === undefined])
  const isKnown = ofYear !== undefined || (academicContextLoaded && !yearId)
  return {
    terms: ofYear ?? [],
    loads: {status: isKnown ? 'success' : yearId && error ? 'failure' : 'loading', error, reload},
  }
}
