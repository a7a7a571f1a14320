/** The names that somebody has, in one text; empty when there are none. */
export const fullNameOf = (person: {readonly first_name: string | null; readonly last_name: string | null}) =>
  [person.first_name, person.last_name]
    .map(name => name?.trim())
    .filter(Boolean)
    .join(' ')
