/** A choice's name for a screen reader, with that of its group, which phones do not say. */
export const choiceName = (group: string, choice: string): string => `${group}: ${choice}`
