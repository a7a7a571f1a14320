/** A person's role in the school that is open. */
export type AppRole =
  'parent' | 'teacher' | 'supervisor' | 'generalSupervisor' | 'driver' | 'admin' | 'student'

const roles: ReadonlyMap<string, AppRole> = new Map([
  ['PARENT', 'parent'],
  ['TEACHER', 'teacher'],
  ['SUPERVISOR', 'supervisor'],
  ['GENERAL_SUPERVISOR', 'generalSupervisor'],
  ['BUS_SUPERVISOR', 'generalSupervisor'],
  ['DRIVER', 'driver'],
  ['ADMIN', 'admin'],
  ['STUDENT', 'student'],
])

/** The role behind the server's word for it. */
export const parseUserRole = (word: string | undefined): AppRole | undefined =>
  roles.get(word?.toUpperCase() ?? '')

/** Whether this program is made for people with that role. */
export const isStaffRole = (role: AppRole | undefined): role is AppRole =>
  role === 'supervisor' || role === 'generalSupervisor' || role === 'teacher' || role === 'driver'

/** Why somebody with an account may not work here. */
export type Refusal = 'notStaff' | 'pendingApproval' | 'suspended' | 'rejected' | 'inactive'

const refusals: ReadonlyMap<string, Refusal> = new Map([
  ['PENDING_APPROVAL', 'pendingApproval'],
  ['SUSPENDED', 'suspended'],
  ['REJECTED', 'rejected'],
])

/** What a user's state and role mean for the session. */
export function classifySessionUser(user: {status: string; role: string}): 'signedIn' | Refusal {
  const status = user.status.toUpperCase()
  const role = parseUserRole(user.role)
  if (status !== 'ACTIVE' || !role) return refusals.get(status) ?? 'inactive'
  return isStaffRole(role) ? 'signedIn' : 'notStaff'
}

/** Where someone with this role begins. */
export function roleHomeRoute(role: AppRole | undefined): string {
  if (role === 'parent') return '/parent/home'
  if (role === 'teacher') return '/teacher/home'
  return isStaffRole(role) ? '/supervisor/home' : '/login'
}
