import {useState} from 'react'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import {useHolderState, useLoad} from '#/state/useHolder'

/** The year whose money a page shows: the chosen one, else the given one, else the present one. */
export function useShownYear(givenId?: string) {
  const calendar = service(AcademicCalendarCubit)
  const {years} = useHolderState(calendar)
  const {academicContextLoaded, currentAcademicYearId} = useSession()
  const [chosenId, choose] = useState<string>()
  useLoad(() => calendar.ensureYearsLoaded())
  const shownId = chosenId ?? (givenId || undefined)
  const id = shownId ?? currentAcademicYearId
  return {
    id,
    name: years.find(year => year.id === id)?.name,
    years,
    choose,
    /** False until the present year is known, where that is the one to show. */
    isKnown: shownId !== undefined || academicContextLoaded,
  }
}

export type ShownYear = ReturnType<typeof useShownYear>
