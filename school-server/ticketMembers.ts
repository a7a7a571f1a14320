import type {School} from './School'
import type {StudentProfile, User} from './schema.generated'
import {scopeOf} from './scope'

/** Who of the staff answers a student's parents: those who run the school or the student's grade, and who began it. */
export function ticketMembers(school: School, student: StudentProfile, opener?: User): User[] {
  const inCharge = school.User.where({status: 'ACTIVE'}).filter(
    user =>
      user.role === 'GENERAL_SUPERVISOR' ||
      (user.role === 'SUPERVISOR' && hasScope(school, user) && scopeOf({school, user})(student)),
  )
  return [...new Set([...(opener ? [opener] : []), ...inCharge])]
}

/** Supervisors without grades of their own are not written to by every parent. */
const hasScope = ({UserRole}: School, {id}: User) =>
  UserRole.where({user_id: id}).some(({grade_id, section_id}) => grade_id || section_id)
