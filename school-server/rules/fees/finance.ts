import type {Call} from '../../service/Call'
import {page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {invalid} from '../../service/refusals'
import {less, sumOf} from './money'

export const rules: Rules = {
  queries: {
    financeSummary(call, {input: {date_from, date_to}}) {
      call.requirePermission('FINANCE_SUMMARY_VIEW')
      const period = {date_from, date_to}
      const expenses = call.school.Expense.all.filter(({expense_date}) => isWithin(expense_date, period))
      const income_total = sumOf(paymentsOf(call, period).map(({amount}) => amount))
      const expenses_total = sumOf(expenses.map(({amount}) => amount))
      return {...period, income_total, expenses_total, net: less(income_total, expenses_total)}
    },

    financeIncomeList(call, {input}) {
      call.requirePermission('FINANCE_SUMMARY_VIEW')
      // The latest payments come first.
      return page(paymentsOf(call, input.filter).reverse(), input)
    },
  },

  mutations: {
    tuitionReminderFrequencySet(call, {input: {frequency_days}}) {
      call.requirePermission('TUITION_MANAGE')
      if (frequency_days < 0 || frequency_days > 365) throw invalid('frequency_days', notAYear)
      const {School, settings} = call.school
      return School.change(settings, {overdue_reminder_frequency_days: frequency_days})
    },
  },
}

interface Period {
  readonly date_from: string
  readonly date_to: string
}

/** Both days belong to the period. */
const isWithin = (day: string, {date_from, date_to}: Period) =>
  day.slice(0, 10) >= date_from && day.slice(0, 10) <= date_to

const paymentsOf = ({school}: Call, period: Period) =>
  school.TuitionPayment.all.filter(({payment_date}) => isWithin(payment_date, period))

const notAYear = {ar: 'أدخل عدد أيام من 0 إلى 365', en: 'Enter a number of days between 0 and 365'}
