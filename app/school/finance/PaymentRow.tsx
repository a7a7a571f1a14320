import {View} from 'react-native'
import {formatAmount} from '#/components/format/formatAmount'
import {isolatedText} from '#/components/format/isolatedText'
import {IconTile} from '#/components/IconTile'
import {RowText} from '#/components/RowText'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {paymentMethodStyle} from '#/school/finance/paymentMethods'
import type {TuitionPaymentInfo} from '#/school/finance/records'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface PaymentRowProps {
  payment: Pick<TuitionPaymentInfo, 'amount' | 'payment_method' | 'receipt_number' | 'notes'>
  title: string
  /** Stands before the number of the receipt. */
  detail?: string
  onPress?: () => void
}

/** What a family has paid. */
export function PaymentRow({payment, title, detail, onPress}: PaymentRowProps) {
  const texts = useTexts()
  const colors = useColors()
  const {amount, payment_method, receipt_number, notes} = payment
  const {icon, color} = paymentMethodStyle(payment_method)
  const receipt = receipt_number && isolatedText(`#${receipt_number}`)
  return (
    <SurfaceCard padding={space.medium} {...(onPress && {onPress})}>
      <View style={beside.medium}>
        <IconTile icon={icon} color={colors[color]} />
        <RowText
          end={
            <Text weight="bold" tone="accent">
              {formatAmount(amount, texts)}
            </Text>
          }
        >
          {title ? (
            <Text weight="medium" numberOfLines={2}>
              {title}
            </Text>
          ) : null}
          <Text variant="caption" tone="muted">
            {[detail, receipt].filter(Boolean).join(' · ')}
          </Text>
          {notes ? (
            <Text variant="caption" tone="muted" numberOfLines={2}>
              {notes}
            </Text>
          ) : null}
        </RowText>
      </View>
    </SurfaceCard>
  )
}
