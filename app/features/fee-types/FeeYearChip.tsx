import {StatusChip} from '#/components/StatusChip'
import {isFeeOfYear, type TuitionTemplateInfo} from '#/features/fee-types/feeTypes'
import {useColors} from '#/shell/theme/useColors'

interface FeeYearChipProps {
  feeType: TuitionTemplateInfo
  /** The year of the payment; without one, the present year. */
  yearId?: string | undefined
}

/** Tells a fee of another year from this year's, which mostly has the same name. */
export function FeeYearChip({feeType, yearId}: FeeYearChipProps) {
  const colors = useColors()
  if (isFeeOfYear(feeType, yearId)) return null
  return <StatusChip isDense label={feeType.academic_year.name} color={colors.amber} />
}
