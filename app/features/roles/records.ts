import type {RoleFields, UserRoleFields} from '#/features/roles/fragments.generated'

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
