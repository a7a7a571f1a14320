declare const unknownWord: unique symbol

/** A word that a newer server knows and this program does not. It is kept, and sent back as it came. */
export type UnknownWord = string & {readonly [unknownWord]: true}
