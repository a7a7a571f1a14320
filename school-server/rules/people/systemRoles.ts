import type {GraphQLEnumType} from 'graphql'
import {schema} from '../../service/schema'
import type {PermissionAction, Role} from '../../service/schema.generated'

const everything = (schema.getType('PermissionAction') as GraphQLEnumType)
  .getValues()
  .map(({name}) => name as PermissionAction)

const keptForTheHead: readonly PermissionAction[] = [
  'FINANCE_SUMMARY_VIEW',
  'EXPENSE_MANAGE',
  'GRADE_DELETE',
  'NOTIFICATION_SETTINGS_MANAGE',
  'ROLE_MANAGE',
  'SCHOOL_SETTINGS',
  'SECTION_DELETE',
  'STUDENT_DELETE',
  'SUBJECT_DELETE',
  'TUITION_MANAGE',
  'USER_REMOVE',
  'USER_ROLE_ASSIGN',
]

/** They open colleagues' pages, which show their roles and classes. */
export const ofStaffPages = ['ROLE_MANAGE', 'USER_ROLE_ASSIGN', 'USER_INVITE', 'USER_REMOVE'] as const

/** The role that limits supervisors to their grades and sections. The program finds it by this name. */
export const scopeRole = 'Supervisor Scope'

/** The roles that come with every school. */
export const systemRoles: Record<string, readonly PermissionAction[]> = {
  'General Supervisor': everything,
  Supervisor: everything.filter(permission => !keptForTheHead.includes(permission)),
  Teacher: [
    'ASSESSMENT_CREATE',
    'ASSESSMENT_UPDATE',
    'ASSESSMENT_VIEW',
    'ATTENDANCE_RECORD',
    'ATTENDANCE_UPDATE',
    'ATTENDANCE_VIEW',
    'BEHAVIOR_MANAGE',
    'BEHAVIOR_VIEW',
    'GALLERY_VIEW',
    'GRADE_VIEW',
    'MARK_CREATE',
    'MARK_UPDATE',
    'MARK_VIEW',
    'MESSAGE_SEND',
    'MESSAGE_VIEW',
    'NOTIFICATION_SEND',
    'NOTIFICATION_VIEW',
    'REPORT_CARD_VIEW',
    'SCHEDULE_VIEW',
    'SECTION_VIEW',
    'STUDENT_VIEW',
    'SUBJECT_VIEW',
    'TEACHING_ASSIGNMENT_VIEW',
  ],
  Driver: ['BUS_TRIP_OPERATE', 'BUS_VIEW', 'MESSAGE_VIEW', 'NOTIFICATION_VIEW', 'STUDENT_VIEW'],
  [scopeRole]: [],
}

export const roleNames: Partial<Record<Role, string>> = {
  GENERAL_SUPERVISOR: 'General Supervisor',
  SUPERVISOR: 'Supervisor',
  TEACHER: 'Teacher',
  DRIVER: 'Driver',
}
