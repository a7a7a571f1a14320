import type {RoleFields, UserRoleFields} from '#/school/roles/fragments.generated'
import type {Texts} from '#/shell/texts/Texts'

/** A named set of permissions. */
export type RoleInfo = RoleFields

/** A role that somebody holds, for the whole school or for one grade or section. */
export type UserRoleInfo = UserRoleFields

/** The part of the school for which a supervisor is responsible: a whole grade, or one section. */
export interface UserScope {
  readonly grade_id?: string | null | undefined
  readonly section_id?: string | null | undefined
}

export const isSameScope = (one: UserScope, other: UserScope): boolean =>
  one.section_id || other.section_id ? one.section_id === other.section_id : one.grade_id === other.grade_id

/** The program has its own words for roles that come with every school. */
export const roleName = ({name, is_system}: RoleInfo, texts: Texts): string =>
  is_system ? texts.word(name) : name

/**
 * Every school has this role, which grants nothing: a supervisor who holds it for a grade or a section is in charge of
 * that alone. So it is given together with a place, on the supervisor's own page.
 */
export const scopeRoleName = 'Supervisor Scope'

/** The roles that come with people's work. */
export const usualRoles: {readonly [work: string]: string} = {
  GENERAL_SUPERVISOR: 'General Supervisor',
  SUPERVISOR: 'Supervisor',
  TEACHER: 'Teacher',
  DRIVER: 'Driver',
}

/** Whether somebody holds a role by their work alone. */
export const isUsualRole = ({role}: UserRoleInfo, work: string): boolean =>
  role !== null && role.name === usualRoles[work]

/** Whether holders of the role see and change everything. */
export const opensEverything = ({name, is_system}: RoleInfo): boolean =>
  is_system && name === usualRoles.GENERAL_SUPERVISOR
