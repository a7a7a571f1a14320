/** The first letters of a name's first two words. */
export const nameInitials = (name: string): string =>
  name
    .split(/\s+/)
    .filter(Boolean)
    .slice(0, 2)
    .map(([letter]) => letter!.toUpperCase())
    // Arabic letters would join to something that is no word, and a bare ه is read as a five.
    .join(/\p{Script=Arabic}/u.test(name) ? ' ' : '')
    .replaceAll('ه', 'هـ')
