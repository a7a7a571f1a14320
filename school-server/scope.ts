import type {Call} from './Call'
import {scopeRole} from './sample/roles'

interface Place {
  readonly grade_id?: string | null
  readonly section_id?: string | null
}

/** Tells what the caller may see: the whole school, or for some supervisors only their grades and sections. */
export function scopeOf({school, user}: Call): (place: Place) => boolean {
  const ties = school.UserRole.where({user_id: user.id}).filter(({role}) => role?.name === scopeRole)
  if (ties.length === 0) return () => true
  return ({grade_id, section_id}) =>
    ties.some(tie => (tie.section_id ? tie.section_id === section_id : tie.grade_id === grade_id))
}
