import {percentText} from '#/components/format/percentText'
import type {AppPalette} from '#/shell/theme/AppPalette'

/** 87.5% or 90%; a dash without a rate. */
export const formatReportPercent = (rate: number | null | undefined): string => percentText(rate, 1)

/** By the exact rate, not by the rounded one on the page. */
export function attendanceRateColor(rate: number, colors: AppPalette): string {
  if (rate >= 90) return colors.success
  return rate >= 75 ? colors.amber : colors.error
}
