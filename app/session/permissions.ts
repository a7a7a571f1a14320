import type {PermissionAction} from '#/api/types.generated'
import type {UnknownWord} from '#/api/UnknownWord'
import {currentUserRole, isGeneralSupervisorSession, type SessionState} from '#/session/SessionState'

/** Granted by the server through roles, and enforced there; here it decides which buttons and pages are offered. */
export type Permission = Exclude<PermissionAction, UnknownWord>

/** Whether the permission is held for certain: none is before they have been loaded. */
export const hasPermission = ({permissions}: SessionState, key: Permission): boolean =>
  permissions.includes(key)

/** Whether at least one of them is held. */
export const permissionCodesIn = (session: SessionState, keys: readonly Permission[]): boolean =>
  keys.some(key => hasPermission(session, key))

/** Whether the permission may be held: all may be before they have been loaded. */
export const permissionAllowed = (session: SessionState, key: Permission): boolean =>
  !session.permissionsLoaded || hasPermission(session, key)

/** Guards deletions and the finance summary. */
export const hasOwnerAccess = ({isSchoolOwner, user}: SessionState): boolean =>
  isSchoolOwner || user?.is_school_owner === true

/** Which figures the supervisor's home may ask for by now. An equal request is not sent again. */
export interface HomeAccessRequest {
  readonly academicYearId: string | undefined
  readonly invitableRoles: readonly string[]
  readonly canViewStudents: boolean
  readonly canViewSections: boolean
  readonly canViewTuition: boolean
}

export function buildAccessFlags(session: SessionState): HomeAccessRequest {
  const role = currentUserRole(session)
  const mayView = (key: Permission) =>
    role !== undefined && role !== 'driver' && session.permissionsLoaded && hasPermission(session, key)
  const mayInvite =
    session.schoolContextLoaded &&
    isGeneralSupervisorSession(session) &&
    hasPermission(session, 'USER_INVITE')
  const isYearKnown = session.schoolManagementEnabled && session.academicContextLoaded
  return {
    academicYearId: session.currentAcademicYearId,
    invitableRoles: mayInvite ? invitableStaffRoles(session) : [],
    canViewStudents: mayView('STUDENT_VIEW'),
    canViewSections: isYearKnown && mayView('SECTION_VIEW'),
    canViewTuition: isYearKnown && mayView('TUITION_VIEW'),
  }
}

export const invitableStaffRoles = (session: SessionState): readonly string[] => [
  ...(session.isSchoolOwner ? ['GENERAL_SUPERVISOR'] : []),
  'SUPERVISOR',
  ...(session.schoolManagementEnabled ? ['TEACHER'] : []),
  ...(session.busFeatureEnabled ? ['DRIVER'] : []),
]

const transportPermissions = ['BUS_VIEW', 'BUS_MANAGE', 'BUS_STUDENT_ASSIGN', 'BUS_TRIP_OPERATE'] as const

export const isDriverSession = (session: SessionState): boolean => currentUserRole(session) === 'driver'

/** Whether the school keeps lessons, marks and fees here, and not only its buses. Drivers see nothing of them. */
export const schoolManagementOn = (session: SessionState): boolean =>
  session.schoolManagementEnabled && !isDriverSession(session)

/** Whether the figures of the buses are for this session to see. */
export const canViewTransport = (session: SessionState): boolean =>
  session.busFeatureEnabled && permissionCodesIn(session, transportPermissions)

export const transportAccess = (session: SessionState): boolean =>
  isDriverSession(session) || canViewTransport(session)

/** Whether the user may start, drive and end trips, and record who is on the bus. */
export const mayOperateTrips = (session: SessionState): boolean =>
  isDriverSession(session) || permissionAllowed(session, 'BUS_TRIP_OPERATE')

/** Whether the user may say who rides with which bus, and ask parents where they live. */
export const mayAssignRiders = (session: SessionState): boolean =>
  permissionCodesIn(session, ['BUS_STUDENT_ASSIGN', 'BUS_MANAGE'])

/** Whether the user may say where students live, and so where a bus stops for them. */
export const maySetHomes = (session: SessionState): boolean =>
  mayOperateTrips(session) || mayAssignRiders(session)

/** Whether the user may write announcements. All buttons that lead to the composer ask here. */
export function canCreateAnnouncement(session: SessionState): boolean {
  if (isDriverSession(session)) return false
  const isPlainSupervisor = currentUserRole(session) === 'supervisor' && !isGeneralSupervisorSession(session)
  return !isPlainSupervisor || permissionAllowed(session, 'STUDENT_VIEW')
}
