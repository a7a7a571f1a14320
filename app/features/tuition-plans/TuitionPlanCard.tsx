import {View} from 'react-native'
import {formatAmount} from '#/components/format/formatAmount'
import {isolatedText} from '#/components/format/isolatedText'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {LabelValueCell} from '#/features/tuition-plans/LabelValueCell'
import {PlanHeading} from '#/features/tuition-plans/PlanHeading'
import {planAmountsOf} from '#/features/tuition-plans/planAmounts'
import type {TuitionPlanInfo} from '#/school/finance/records'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface TuitionPlanCardProps {
  plan: TuitionPlanInfo
  onPress: () => void
}

/** A student's plan with its sums. */
export function TuitionPlanCard({plan, onPress}: TuitionPlanCardProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const {net, remaining} = planAmountsOf(plan)
  const open = remaining > 0 ? {color: colors.asText(colors.error)} : {}
  return (
    <SurfaceCard padding={space.large} onPress={onPress}>
      <View style={stacked.medium}>
        <PlanHeading plan={plan} />
        <View style={{flexDirection: 'row', flexWrap: 'wrap', columnGap: space.medium, rowGap: space.small}}>
          <LabelValueCell label={t('Net Amount')} value={formatAmount(net, texts)} />
          <LabelValueCell
            label={t('Discount')}
            value={formatAmount(-plan.discount_amount, texts)}
            color={colors.asText(colors.success)}
          />
          <LabelValueCell
            label={t('Amount Paid')}
            value={formatAmount(plan.amount_paid, texts)}
            color={colors.asText(colors.brand)}
          />
          <LabelValueCell label={t('Amount Remaining')} value={formatAmount(remaining, texts)} {...open} />
        </View>
        <PaidShare plan={plan} />
        <Dues plan={plan} />
      </View>
    </SurfaceCard>
  )
}

function PaidShare({plan}: {plan: TuitionPlanInfo}) {
  const colors = useColors()
  const {paidRatio, percent} = planAmountsOf(plan)
  const color = paidRatio >= 0.8 ? colors.brand : paidRatio >= 0.4 ? colors.amber : colors.error
  return (
    <View style={beside.medium}>
      <Text variant="label" color={colors.asText(color)}>
        {isolatedText(`${percent}%`)}
      </Text>
      <View
        style={{
          flex: 1,
          height: 6,
          borderRadius: corners.round,
          overflow: 'hidden',
          backgroundColor: withOpacity(color, 0.2),
        }}
      >
        <View style={{width: `${paidRatio * 100}%`, height: '100%', backgroundColor: color}} />
      </View>
    </View>
  )
}

/** The overdue amount, and the next installment. */
function Dues({plan: {overdue_amount, next_due_date, next_due_amount}}: {plan: TuitionPlanInfo}) {
  const texts = useTexts()
  const colors = useColors()
  if (overdue_amount <= 0 && !next_due_date) return null
  const amount = next_due_amount === null ? '—' : formatAmount(next_due_amount, texts)
  return (
    <View style={[wrapped.medium, {rowGap: space.tiny}]}>
      {overdue_amount > 0 ? (
        <StatusChip
          label={texts.t('Overdue: {amount}', {amount: formatAmount(overdue_amount, texts)})}
          color={colors.error}
        />
      ) : null}
      {next_due_date ? (
        <Text variant="caption" tone="muted">
          {texts.t('Next due: {date} · {amount}', {date: isolatedText(next_due_date), amount})}
        </Text>
      ) : null}
    </View>
  )
}
