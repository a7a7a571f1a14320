/** Of the fields, those that were filled in: what the server makes of the others is its own affair. */
export const filledFields = <Fields extends object>(fields: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== null)) as Fields
