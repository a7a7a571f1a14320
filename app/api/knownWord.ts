import type {Enumeration} from '#/api/Operation'
import {words} from '#/api/words.generated'

/** The word itself when this program knows it, else `$unknown`. */
export const knownWord = (enumeration: Enumeration, word: string): string =>
  (words[enumeration] as readonly string[]).includes(word) ? word : '$unknown'
