import {formatAmount} from '#/components/format/formatAmount'
import type {TuitionPlanInfo} from '#/school/finance/records'
import type {Texts} from '#/shell/texts/Texts'

/** What tells one plan of a student from the others. */
export const describePlan = ({template, total_amount, notes}: TuitionPlanInfo, texts: Texts) => [
  template?.name ?? formatAmount(total_amount, texts),
  template && formatAmount(total_amount, texts),
  notes,
]
