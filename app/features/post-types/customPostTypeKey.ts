const prefix = 'CUSTOM:'

/** How a type of the school's own stands beside the built-in ones in a choice of types. */
export const customPostTypeKey = (id: string): string => `${prefix}${id}`

export const customPostTypeIdOf = (value: string | undefined): string | undefined =>
  value?.startsWith(prefix) ? value.slice(prefix.length) : undefined
