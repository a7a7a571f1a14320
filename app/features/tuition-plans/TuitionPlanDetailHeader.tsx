import {View} from 'react-native'
import {formatAmount} from '#/components/format/formatAmount'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {PlanHeading} from '#/features/tuition-plans/PlanHeading'
import {planAmountsOf} from '#/features/tuition-plans/planAmounts'
import type {TuitionPlanInfo} from '#/school/finance/records'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** The student, the fee and the sums of a plan. */
export function TuitionPlanDetailHeader({plan}: {plan: TuitionPlanInfo}) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <SurfaceCard padding={space.large}>
      <View style={stacked.medium}>
        <PlanHeading plan={plan} />
        <View style={wrapped.small}>
          <Sum label={t('Total Amount')} amount={plan.total_amount} color={colors.mutedText} />
          <Sum label={t('Discount')} amount={-plan.discount_amount} color={colors.error} />
          <Sum label={t('Net Amount')} amount={planAmountsOf(plan).net} color={colors.brand} />
        </View>
        {plan.notes ? <Text tone="muted">{plan.notes}</Text> : null}
      </View>
    </SurfaceCard>
  )
}

function Sum({label, amount, color}: {label: string; amount: number; color: string}) {
  const colors = useColors()
  return (
    <View
      style={{
        // A long sum takes more of the row, and stays on one line.
        flexGrow: 1,
        minWidth: 96,
        padding: space.small,
        borderRadius: corners.medium,
        backgroundColor: withOpacity(color, tinted),
      }}
    >
      <Text variant="caption">{label}</Text>
      <Text variant="label" weight="bold" color={colors.asText(color)}>
        {formatAmount(amount, useTexts())}
      </Text>
    </View>
  )
}
