import type {StudentRosterFields, StudentRosterRowFields} from '#/features/rosters/fragments.generated'
import type {Texts} from '#/shell/texts/Texts'

/** A named checklist of students. */
export type RosterSummary = StudentRosterFields
export type RosterChecklistRow = StudentRosterRowFields

/** A roster with the students who are on it by now. */
export interface RosterChecklist {
  readonly roster: RosterSummary | undefined
  readonly items: readonly RosterChecklistRow[]
  readonly total: number
}

/** Whose checklist it is. A kind that is not known yet counts as the whole school. */
export function rosterScopeLabel({scope, grade, section}: RosterSummary, {t}: Texts): string {
  const places = [grade?.name ?? section?.grade.name, scope === 'SECTION' ? section?.name : undefined]
  const name = places.filter(Boolean).join(' - ')
  if (scope === 'GRADE') return `${t('rosters.scope.grade')}: ${name}`
  if (scope === 'SECTION') return `${t('rosters.scope.section')}: ${name}`
  return t('rosters.scope.all')
}
