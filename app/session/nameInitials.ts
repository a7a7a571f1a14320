/** The first letters of a name's first two words. */
export const nameInitials = (name: string): string =>
  name
    .split(/\s+/)
    .filter(Boolean)
    .slice(0, 2)
    .map(word => [...word][0]!.toUpperCase())
    // Arabic letters would join to something that is no word.
    .join('\u200C')
