import {StatusChip} from '#/components/StatusChip'
import {paymentStateOf} from '#/features/tuition-plans/planAmounts'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {clockIcon} from '#/icons/clockIcon'
import {warningIcon} from '#/icons/warningIcon'
import type {TuitionPlanInfo} from '#/school/finance/records'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

const looks = {
  UNPAID: {label: 'Unpaid', color: 'error', icon: warningIcon},
  PARTIAL: {label: 'Partially Paid', color: 'amber', icon: clockIcon},
  PAID: {label: 'Paid', color: 'success', icon: checkCircleIcon},
} as const

/** Whether a plan is paid, partly paid or overdue. */
export function PlanStatusChip({plan}: {plan: TuitionPlanInfo}) {
  const {t} = useTexts()
  const colors = useColors()
  const {label, color, icon} = looks[paymentStateOf(plan)]
  return <StatusChip label={t(label)} color={colors[color]} icon={icon} />
}
