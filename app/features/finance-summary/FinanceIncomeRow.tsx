import {isolatedText} from '#/components/format/isolatedText'
import type {IncomeEntry} from '#/features/finance-summary/FinanceSummaryCubit'
import {PaymentRow} from '#/school/finance/PaymentRow'
import {studentNameOf} from '#/session/studentNameOf'

/** A family's payment, with its student. */
export const FinanceIncomeRow = ({entry}: {entry: IncomeEntry}) => (
  <PaymentRow
    payment={entry}
    title={studentNameOf(entry.tuition_plan)}
    detail={isolatedText(entry.payment_date.slice(0, 10))}
  />
)
