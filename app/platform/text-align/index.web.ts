import type {TextSide} from '#/platform/text-align/TextSide'

/** A browser's own `start` is that of the text, which may run against the page. */
export const textAlignAt = (side: TextSide, direction: 'rtl' | 'ltr') =>
  (side === 'start') === (direction === 'ltr') ? 'left' : 'right'
