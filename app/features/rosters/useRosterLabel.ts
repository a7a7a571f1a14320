import type {RosterSummary} from '#/features/rosters/records'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'

/** A roster's grade, section or "whole school", and its year unless that is the present one. */
export function useRosterLabel(): (roster: RosterSummary) => string {
  const {t} = useTexts()
  const {currentAcademicYearId} = useSession()
  // An unknown scope counts as the whole school.
  const placeOf = ({scope, grade, section}: RosterSummary) => {
    const places = [grade?.name ?? section?.grade.name, scope === 'SECTION' ? section?.name : undefined]
    const name = places.filter(Boolean).join('\u00A0-\u00A0')
    if (scope === 'GRADE') return `${t('rosters.scope.grade')}: ${name}`
    if (scope === 'SECTION') return `${t('rosters.scope.section')}: ${name}`
    return t('rosters.scope.all')
  }
  return roster => {
    const {academic_year: year} = roster
    const isPresent = !year || !currentAcademicYearId || year.id === currentAcademicYearId
    return isPresent ? placeOf(roster) : `${placeOf(roster)} · ${year.name}`
  }
}
