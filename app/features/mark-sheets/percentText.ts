/** 87.5%, 66.67% or 90%; a dash where there is none. */
export const percentText = (percentage: number | null | undefined): string =>
  percentage === null || percentage === undefined ? '—' : `${Math.round(percentage * 100) / 100}%`
