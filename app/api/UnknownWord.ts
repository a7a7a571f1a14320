declare const unknownWord: unique symbol

/** A word that a newer server knows and this program does not. It is kept, and sent back as it came. */
export type UnknownWord = string & {readonly [unknownWord]: true}

/** The word itself when it is among `words`, else `$unknown`. */
export function knownWord<Word extends string>(words: readonly Word[], word: string): Word | '$unknown' {
  return words.includes(word as Word) ? (word as Word) : '$unknown'
}
