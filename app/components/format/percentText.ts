import {isolatedText} from '#/components/format/isolatedText'

/** 87.5%, 66.67% or 90%, in this order also inside Arabic text; a dash where there is none. */
export function percentText(percentage: number | null | undefined, decimals = 2): string {
  if (percentage === null || percentage === undefined) return '—'
  const unit = 10 ** decimals
  return isolatedText(`${Math.round(percentage * unit) / unit}%`)
}
