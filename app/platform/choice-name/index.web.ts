/** What a choice is called for a screen reader, which has said before what it belongs to. */
export const choiceName = (_group: string, choice: string): string => choice
