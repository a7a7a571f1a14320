import {StatusChip} from '#/components/StatusChip'
import type {TuitionTemplateInfo} from '#/features/fee-types/feeTypes'
import {useColors} from '#/shell/theme/useColors'

interface FeeYearChipProps {
  feeType: TuitionTemplateInfo
  /** The year that is paid for; without one, the present year. */
  yearId?: string | undefined
}

/** Tells a fee of another year from this year's, which mostly has the same name. */
export function FeeYearChip({feeType: {academic_year}, yearId}: FeeYearChipProps) {
  const colors = useColors()
  const isOfYear = yearId ? academic_year.id === yearId : academic_year.is_current
  return isOfYear ? null : <StatusChip isDense label={academic_year.name} color={colors.amber} />
}
