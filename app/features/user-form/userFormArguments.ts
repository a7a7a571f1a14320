/** The first values of the form for a new person. */
export interface UserFormArguments {
  readonly initialRole?: string | undefined
  readonly allowedRoles?: readonly string[] | undefined
  readonly gradeId?: string | undefined
  readonly gradeName?: string | undefined
  readonly sectionId?: string | undefined
  readonly sectionName?: string | undefined
}

/** The kind of person alone may be given, or the kinds to choose from. */
export type UserFormExtra = string | readonly string[] | UserFormArguments

export function userFormArgumentsIn(extra: unknown): UserFormArguments {
  if (typeof extra === 'string') return {initialRole: extra}
  if (Array.isArray(extra)) return {allowedRoles: extra.map(String)}
  return typeof extra === 'object' && extra !== null ? extra : {}
}
