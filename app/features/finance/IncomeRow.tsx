import {isolatedText} from '#/components/format/isolatedText'
import type {IncomeEntry} from '#/features/finance/FinanceSummaryCubit'
import {PaymentRow} from '#/features/finance/PaymentRow'
import {studentNameOf} from '#/features/finance/records'

/** What a family has paid, and for whom. */
export const IncomeRow = ({entry}: {entry: IncomeEntry}) => (
  <PaymentRow
    payment={entry}
    title={studentNameOf(entry.tuition_plan)}
    detail={isolatedText(entry.payment_date.slice(0, 10))}
  />
)
