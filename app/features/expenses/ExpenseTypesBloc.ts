import type {ExpenseTypeInfo} from '#/features/expenses/records'
import type {ExpenseTypeUpdateInput} from '#/features/finance/operations.generated'
import {TuitionRepository} from '#/features/finance/TuitionRepository'
import {addOnce} from '#/session/addOnce'
import {deleteOnce} from '#/session/changeOrLook'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** What the school's expenses are grouped by. */
export class ExpenseTypesBloc extends LoadingHolder<{readonly types: readonly ExpenseTypeInfo[]}> {
  constructor(private readonly repository = service(TuitionRepository)) {
    super({types: []})
  }

  loadTypes() {
    return this.load('types', () => this.repository.listExpenseTypes())
  }

  createType(name: string) {
    const list = () => this.repository.listExpenseTypes()
    const add = () => this.repository.createExpenseType(name)
    return this.change(() => addOnce(list, add, type => type.name === name), 'types')
  }

  updateType(type: ExpenseTypeUpdateInput) {
    return this.change(() => this.repository.updateExpenseType(type), 'types')
  }

  deleteType(id: string, replacementId?: string) {
    return this.change(() => deleteOnce(() => this.repository.deleteExpenseType(id, replacementId)), 'types')
  }
}
