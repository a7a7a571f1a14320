import type {Role} from '#/api/types.generated'
import type {IconShape} from '#/components/Icon'
import {busIcon} from '#/icons/busIcon'
import {chalkboardTeacherIcon} from '#/icons/chalkboardTeacherIcon'
import {shieldCheckIcon} from '#/icons/shieldCheckIcon'
import {studentIcon} from '#/icons/studentIcon'
import {userGearIcon} from '#/icons/userGearIcon'
import {usersIcon} from '#/icons/usersIcon'
import {permissionAllowed} from '#/session/permissions'
import type {SessionState} from '#/session/SessionState'

/** The kinds of people whom the form can add, in the order in which they are offered. */
const userTypes = ['GENERAL_SUPERVISOR', 'SUPERVISOR', 'TEACHER', 'PARENT', 'STUDENT', 'DRIVER'] as const

export const userTypeIcons: {readonly [type: string]: IconShape} = {
  GENERAL_SUPERVISOR: shieldCheckIcon,
  SUPERVISOR: userGearIcon,
  TEACHER: chalkboardTeacherIcon,
  PARENT: usersIcon,
  STUDENT: studentIcon,
  DRIVER: busIcon,
}

/** The page's allowed kinds, without those that this school lacks or that the session may not add. */
export function allowedUserTypes(
  session: SessionState,
  allowedRoles: readonly string[] = userTypes,
): readonly Role[] {
  const {isSchoolOwner, schoolManagementEnabled, busFeatureEnabled} = session
  const closed: {readonly [type: string]: boolean} = {
    GENERAL_SUPERVISOR: !isSchoolOwner,
    TEACHER: !schoolManagementEnabled,
    DRIVER: !busFeatureEnabled,
  }
  const isKnown = (role: string): role is (typeof userTypes)[number] =>
    (userTypes as readonly string[]).includes(role)
  const mayAdd = (type: Role) =>
    permissionAllowed(session, type === 'STUDENT' ? 'STUDENT_CREATE' : 'USER_INVITE')
  return allowedRoles.filter(isKnown).filter(type => !closed[type] && mayAdd(type))
}
