import {formatAmount} from '#/components/format/formatAmount'
import type {TuitionPlanInfo} from '#/school/finance/records'
import type {Texts} from '#/shell/texts/Texts'

/** Tells a student's plans apart. */
export const describePlan = ({template, total_amount, notes}: TuitionPlanInfo, texts: Texts) => [
  template?.name ?? formatAmount(total_amount, texts),
  template && formatAmount(total_amount, texts),
  notes,
]
