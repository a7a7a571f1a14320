import type {Call} from '../../service/Call'
import {forbidden, notFound} from '../../service/refusals'
import type {School} from '../../service/School'
import type {PermissionAction, StudentProfile, User} from '../../service/schema.generated'
import {busesOfCrew} from '../transport/buses'
import {permissionsOf} from './permissionsOf'
import {scopeRole} from './systemRoles'

interface Place {
  /** Only given for a student. */
  readonly user_id?: string
  readonly grade_id?: string | null
  readonly section_id?: string | null
}

type Caller = Pick<Call, 'school' | 'user'>

/** The grades and sections to which some supervisors are limited. */
export const tiesOf = ({school, user}: Caller) =>
  school.UserRole.where({user_id: user.id}).filter(
    ({role, grade_id, section_id}) => role?.name === scopeRole && (grade_id || section_id),
  )

/** Tells what the caller may see: the whole school, or for some supervisors only their grades and sections. */
export function scopeOf(caller: Caller): (place: Place) => boolean {
  const ties = tiesOf(caller)
  if (ties.length === 0) return () => true
  return ({grade_id, section_id}) =>
    ties.some(tie => (tie.section_id ? tie.section_id === section_id : tie.grade_id === grade_id))
}

/** Refuses to take a student out of the caller's grades and sections, where the caller could not find them again. */
export function keepInScope(caller: Caller, place: Place) {
  if (!scopeOf(caller)(place)) throw forbidden(leavesScope)
}

const leavesScope = {
  ar: 'إزالة الطالب من صفه من عمل إدارة المدرسة. يمكنك نقله إلى شعبة أخرى من مسؤوليتك.',
  en: 'Only the school’s office takes students out of their grade. You can move them to another section of yours.',
}

/** The general supervisors, and the supervisors of the student's grade, who have the permission. */
export const officeOf = (school: School, student: Place, may: PermissionAction): readonly User[] =>
  [...school.User.where({role: 'GENERAL_SUPERVISOR'}), ...school.User.where({role: 'SUPERVISOR'})].filter(
    user => scopeOf({school, user})(student) && permissionsOf(school, user).has(may),
  )

/** Tells which students the caller may see: teachers those of their sections, and drivers those on their buses. */
export function studentScopeOf(call: Call): (student: Place) => boolean {
  const {school, user} = call
  if (user.role === 'DRIVER') {
    const buses = busesOfCrew(school, user)
    const riders = school.BusStudent.all.filter(({bus_id}) => buses.has(bus_id))
    const own = new Set(riders.map(({student_user_id}) => student_user_id))
    return ({user_id}) => !!user_id && own.has(user_id)
  }
  if (user.role !== 'TEACHER') return scopeOf(call)
  const own = school.TeacherAssignment.where({
    teacher_user_id: user.id,
    academic_year_id: school.currentYear?.id,
  })
  const sections = new Set(own.map(({section_id}) => section_id))
  return ({section_id}) => !!section_id && sections.has(section_id)
}

/** Teachers and drivers see students too, but the students' rosters and cards are for supervisors. */
export function requireOffice(call: Call) {
  call.requirePermission('STUDENT_VIEW')
  if (!call.user.role.endsWith('SUPERVISOR')) throw forbidden()
}

/** The user ids of the students whose records the caller may see. */
export const seenStudentsOf = (call: Call): ReadonlySet<string> =>
  new Set(call.school.StudentProfile.all.filter(studentScopeOf(call)).map(({user_id}) => user_id))

/** A student by the profile's id; not found for callers who may not see the student. */
export const studentFor = (call: Call, id: string) => seen(call, call.school.StudentProfile.get(id))

/** The same by the user's id. */
export function studentOfUser(call: Call, user_id: string) {
  const [student] = call.school.StudentProfile.where({user_id})
  if (!student) throw notFound()
  return seen(call, student)
}

function seen<Student extends StudentProfile>(call: Call, student: Student): Student {
  if (!studentScopeOf(call)(student)) throw notFound()
  return student
}
