/** The fields that are not null: for a new record the server decides on the others. */
export const filledFields = <Fields extends object>(fields: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== null)) as Fields
