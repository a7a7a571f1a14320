const grey = '#9E9E9E'

/** The colour of a level, whose text may lack its hash; grey, or `fallback`, when it is none. */
export function parseLevelColor(text: string | null | undefined, fallback = grey): string {
  const digits = (text ?? '').replace('#', '')
  return /^[\da-f]{6}$/i.test(digits) ? `#${digits.toUpperCase()}` : fallback
}
