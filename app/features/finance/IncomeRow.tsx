import {View} from 'react-native'
import {formatAmount} from '#/components/format/formatAmount'
import {isolatedText} from '#/components/format/isolatedText'
import {IconTile} from '#/components/IconTile'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import type {IncomeEntry} from '#/features/finance/FinanceSummaryCubit'
import {paymentMethodStyle} from '#/features/finance/paymentMethods'
import {studentNameOf} from '#/features/finance/records'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

/** What a family has paid, and for whom. */
export function IncomeRow({entry}: {entry: IncomeEntry}) {
  const texts = useTexts()
  const colors = useColors()
  const {amount, payment_date, payment_method, receipt_number, notes, tuition_plan} = entry
  const {icon, color} = paymentMethodStyle(payment_method)
  const name = studentNameOf(tuition_plan)
  const receipt = receipt_number && isolatedText(`#${receipt_number}`)
  return (
    <SurfaceCard padding={12}>
      <View style={{flexDirection: 'row', alignItems: 'center', gap: 12}}>
        <IconTile icon={icon} color={colors[color]} />
        <View style={{flex: 1}}>
          {name ? (
            <Text weight="medium" numberOfLines={2}>
              {name}
            </Text>
          ) : null}
          <Text variant="caption" tone="muted">
            {[isolatedText(payment_date.slice(0, 10)), receipt].filter(Boolean).join(' · ')}
          </Text>
          {notes ? (
            <Text variant="caption" tone="muted" numberOfLines={2}>
              {notes}
            </Text>
          ) : null}
        </View>
        <Text weight="bold" tone="accent">
          {formatAmount(amount, texts)}
        </Text>
      </View>
    </SurfaceCard>
  )
}
