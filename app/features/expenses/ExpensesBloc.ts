import type {ExpenseInfo, ExpenseTypeInfo} from '#/features/expenses/records'
import type {DayRange} from '#/school/finance/dayRange'
import type {
  ExpenseCreateInput,
  ExpenseSummary,
  ExpenseUpdateInput,
} from '#/school/finance/operations.generated'
import {TuitionRepository} from '#/school/finance/TuitionRepository'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface ExpensesState {
  readonly expenses: ListPage<ExpenseInfo>
  readonly summary: ExpenseSummary | undefined
  readonly types: readonly ExpenseTypeInfo[]
}

/** The school's expenses in a period, of all types or of one. */
export class ExpensesBloc extends LoadingHolder<ExpensesState> {
  #shown: (expense: Pick<ExpenseInfo, 'expense_date' | 'expense_type_id'>) => boolean = () => true

  constructor(private readonly repository = service(TuitionRepository)) {
    super({expenses: noPages, summary: undefined, types: []})
  }

  loadExpenses({from, to}: DayRange, typeId: string | undefined) {
    const filter = {date_from: from, date_to: to, expense_type_id: typeId}
    const request = (offset: number, limit = 30) => this.repository.listExpenses(filter, {limit, offset})
    this.#shown = ({expense_date: day, expense_type_id}) =>
      from <= day && day <= to && (!typeId || typeId === expense_type_id)
    return this.loadPages('expenses', request, JSON.stringify(filter))
  }

  /** Whether the list would show an expense: another period or type may be chosen. */
  shows(expense: Pick<ExpenseInfo, 'expense_date' | 'expense_type_id'>): boolean {
    return this.#shown(expense)
  }

  loadSummary({from, to}: DayRange, typeId: string | undefined) {
    const filter = {date_from: from, date_to: to, expense_type_id: typeId}
    return this.load('summary', () => this.repository.getExpenseSummary(filter), JSON.stringify(filter))
  }

  loadTypes() {
    return this.load('types', () => this.repository.listExpenseTypes())
  }

  /** All expenses of one day, whatever period the page shows. */
  async listDay(day: string): Promise<readonly ExpenseInfo[]> {
    const filter = {date_from: day, date_to: day}
    return (await this.repository.listExpenses(filter, {limit: 100, offset: 0})).items
  }

  createExpense(expense: ExpenseCreateInput) {
    return this.change(() => this.repository.createExpense(expense), 'expenses', 'summary')
  }

  updateExpense(expense: ExpenseUpdateInput) {
    return this.change(() => this.repository.updateExpense(expense), 'expenses', 'summary')
  }

  deleteExpense(id: string) {
    return this.remove(() => this.repository.deleteExpense(id), 'expenses', 'summary')
  }
}
