import type {TextSide} from '#/platform/text-align/TextSide'

/** Where lines run from right to left, phones take left and right for each other by themselves. */
export const textAlignAt = (side: TextSide, _direction: 'rtl' | 'ltr') =>
  side === 'start' ? 'left' : 'right'
