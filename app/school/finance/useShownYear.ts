import {useState} from 'react'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import {useHolderState, useLoad} from '#/state/useHolder'

/** The year whose money a page shows: the one that it was opened with, else the present one, until another is chosen. */
export function useShownYear(givenId?: string) {
  const calendar = service(AcademicCalendarCubit)
  const {years} = useHolderState(calendar)
  const {academicContextLoaded, currentAcademicYearId} = useSession()
  const [chosenId, choose] = useState(givenId || undefined)
  useLoad(() => calendar.ensureYearsLoaded())
  const id = chosenId ?? currentAcademicYearId
  return {
    id,
    name: years.find(year => year.id === id)?.name,
    years,
    choose,
    /** False until the present year is known, where that is the one to show. */
    isKnown: chosenId !== undefined || academicContextLoaded,
  }
}

export type ShownYear = ReturnType<typeof useShownYear>
