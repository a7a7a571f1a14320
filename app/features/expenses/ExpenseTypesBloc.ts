import type {ExpenseTypeInfo} from '#/features/expenses/records'
import type {ExpenseTypeUpdateInput} from '#/school/finance/operations.generated'
import {TuitionRepository} from '#/school/finance/TuitionRepository'
import {addToShown} from '#/session/addToShown'
import {changeOrLook, shortPauses} from '#/session/changeOrLook'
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
    return this.change(() => addToShown(this.shown('types'), list, add, type => type.name === name), 'types')
  }

  updateType(type: ExpenseTypeUpdateInput) {
    return this.change(() => this.repository.updateExpenseType(type), 'types')
  }

  /** Its expenses move to another type. What is not found may be that one: only the list tells what is gone. */
  deleteType(id: string, replacementId?: string) {
    const isGone = async () => (await this.repository.listExpenseTypes()).every(type => type.id !== id)
    const remove = () => this.repository.deleteExpenseType(id, replacementId)
    return this.change(() => changeOrLook(remove, isGone, shortPauses), 'types')
  }
}
