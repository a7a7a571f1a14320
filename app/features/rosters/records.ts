import type {StudentRosterFields, StudentRosterRowFields} from '#/features/rosters/fragments.generated'

/** A named checklist of students. */
export type RosterSummary = StudentRosterFields
export type RosterChecklistRow = StudentRosterRowFields

/** A roster with the students who are on it by now. */
export interface RosterChecklist {
  readonly roster: RosterSummary | undefined
  readonly items: readonly RosterChecklistRow[]
  readonly total: number
}
