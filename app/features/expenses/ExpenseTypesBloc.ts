import type {ExpenseTypeInfo} from '#/features/expenses/records'
import type {ExpenseTypeCreateInput, ExpenseTypeUpdateInput} from '#/school/finance/operations.generated'
import {TuitionRepository} from '#/school/finance/TuitionRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The types by which expenses are grouped. */
export class ExpenseTypesBloc extends LoadingHolder<{readonly types: readonly ExpenseTypeInfo[]}> {
  constructor(private readonly repository = service(TuitionRepository)) {
    super({types: []})
  }

  loadTypes() {
    return this.load('types', () => this.repository.listExpenseTypes())
  }

  createType(type: ExpenseTypeCreateInput) {
    return this.change(() => this.repository.createExpenseType(type), 'types')
  }

  updateType(type: ExpenseTypeUpdateInput) {
    return this.change(() => this.repository.updateExpenseType(type), 'types')
  }

  /** The type's expenses move to `replacementId`. */
  deleteType(id: string, replacementId?: string) {
    const remove = () => this.repository.deleteExpenseType(id, replacementId)
    // NOT_FOUND may also mean the type that was to take over the expenses.
    return replacementId ? this.change(remove, 'types') : this.remove(remove, 'types')
  }
}
