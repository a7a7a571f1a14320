import {isolatedText} from '#/components/format/isolatedText'
import {PaymentRow} from '#/features/finance/PaymentRow'
import {studentNameOf} from '#/features/finance/records'
import type {IncomeEntry} from '#/features/finance-summary/FinanceSummaryCubit'

/** What a family has paid, and for whom. */
export const FinanceIncomeRow = ({entry}: {entry: IncomeEntry}) => (
  <PaymentRow
    payment={entry}
    title={studentNameOf(entry.tuition_plan)}
    detail={isolatedText(entry.payment_date.slice(0, 10))}
  />
)
