/** The first letters of a name's first words. */
export const nameInitials = (name: string, words = 2): string =>
  name
    .split(/\s+/)
    .filter(Boolean)
    .slice(0, words)
    .map(([letter]) => letter!.toUpperCase())
    // Arabic letters would join to something that is no word, and a bare ه is read as a five.
    .join(/\p{Script=Arabic}/u.test(name) ? ' ' : '')
    .replaceAll('ه', 'هـ')
