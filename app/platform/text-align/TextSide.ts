/** The side of a page on which its lines begin, or end. */
export type TextSide = 'start' | 'end'
