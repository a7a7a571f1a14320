const prefix = 'CUSTOM:'

/** The key of a school's own type in a list with the built-in ones. */
export const customPostTypeKey = (id: string): string => `${prefix}${id}`

export const customPostTypeIdOf = (value: string | undefined): string | undefined =>
  value?.startsWith(prefix) ? value.slice(prefix.length) : undefined
