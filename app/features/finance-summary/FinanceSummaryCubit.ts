import type {ExpenseInfo} from '#/features/expenses/records'
import type {DayRange} from '#/school/finance/dayRange'
import type {FinanceIncomeListItems, FinanceSummary} from '#/school/finance/operations.generated'
import {TuitionRepository} from '#/school/finance/TuitionRepository'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

/** A payment and its student. */
export type IncomeEntry = FinanceIncomeListItems

interface FinanceSummaryState {
  readonly totals: FinanceSummary | undefined
  readonly income: ListPage<IncomeEntry>
  readonly expenses: ListPage<ExpenseInfo>
}

/** The school's income and expenses in a period. */
export class FinanceSummaryCubit extends LoadingHolder<FinanceSummaryState> {
  constructor(private readonly repository = service(TuitionRepository)) {
    super({totals: undefined, income: noPages, expenses: noPages})
    this.own(reloadOnNews(this, ['FEES'], ['totals', 'income']))
  }

  loadPeriod({from, to}: DayRange, withExpenses: boolean) {
    const period = {date_from: from, date_to: to}
    const key = `${from} ${to}`
    const page = (offset: number, limit = 30) => ({limit, offset})
    return Promise.all([
      this.load('totals', () => this.repository.getFinanceSummary(period), key),
      this.loadPages('income', (...asked) => this.repository.listFinanceIncome(period, page(...asked)), key),
      withExpenses &&
        this.loadPages('expenses', (...asked) => this.repository.listExpenses(period, page(...asked)), key),
    ])
  }
}
