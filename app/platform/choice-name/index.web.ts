/** A choice's name for a screen reader, which has said the name of its group before. */
export const choiceName = (_group: string, choice: string): string => choice
