/** Of a page: where its lines begin, or where they end. */
export type TextSide = 'start' | 'end'
