/** The first letters of a name's first and last word, or of the first alone. */
export function nameInitials(name: string, letters: 1 | 2 = 2): string {
  // What stands before a word's letters, such as a bracket, is passed over.
  const words = name.match(/\p{L}\S*/gu) ?? []
  return (
    words
      .filter((_, place) => place === 0 || (letters === 2 && place === words.length - 1))
      .map(([letter]) => letter!.toUpperCase())
      // Arabic letters would join to something that is no word, and a bare ه is read as a five.
      .join(/\p{Script=Arabic}/u.test(name) ? ' ' : '')
      .replaceAll('ه', 'هـ')
  )
}
