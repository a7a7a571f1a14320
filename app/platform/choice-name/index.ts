/** What a choice is called for a screen reader. Phones do not say what it belongs to. */
export const choiceName = (group: string, choice: string): string => `${group}: ${choice}`
