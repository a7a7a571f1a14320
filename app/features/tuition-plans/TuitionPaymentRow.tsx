import {isolatedText} from '#/components/format/isolatedText'
import {PaymentRow} from '#/school/finance/PaymentRow'
import {paymentMethodStyle} from '#/school/finance/paymentMethods'
import type {TuitionPaymentInfo} from '#/school/finance/records'
import {useTexts} from '#/shell/texts/useTexts'

interface TuitionPaymentRowProps {
  payment: TuitionPaymentInfo
  onPress: () => void
}

/** One payment of a family. */
export function TuitionPaymentRow({payment, onPress}: TuitionPaymentRowProps) {
  const {t} = useTexts()
  const {label} = paymentMethodStyle(payment.payment_method)
  return (
    <PaymentRow
      payment={payment}
      title={isolatedText(payment.payment_date.slice(0, 10))}
      detail={label ? t(label) : '--'}
      onPress={onPress}
    />
  )
}
