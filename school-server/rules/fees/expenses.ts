/*
 * Keeps a school's expenses and the types they are sorted under. The list and the summary both
 * read through findExpenses, so equal filters give them the same rows. Writes ask for
 * EXPENSE_MANAGE first, and a type's name goes through newName before it is stored. Expenses refer
 * to their type by id, which is why deleting a type may have to move them first.
 */
import {addExpenses} from '../../sample/expenses'
import type {Call} from '../../service/Call'
import {by, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, filled, filledIfGiven, invalid} from '../../service/refusals'
import type {ExpenseListInputFilter} from '../../service/schema.generated'
import {amountIfGiven, amountOf, sumOf} from './money'

export const rules: Rules = {
  computed: {
    ExpenseType: {
      expenses_count: ({id}, {Expense}) => Expense.count({expense_type_id: id}),
    },
  },

  queries: {
    expenseTypeList(call, {input}) {
      call.requirePermission('EXPENSE_MANAGE', 'FINANCE_SUMMARY_VIEW')
      return page(call.school.ExpenseType.where(input?.filter), input, by('sort_order'))
    },

    expenseList(call, {input}) {
      call.requirePermission('EXPENSE_MANAGE')
      // The array comes fresh from a filter, so reversing it in place leaves the table's order
      // alone.
      return page(findExpenses(call, input?.filter).reverse(), input)
    },

    /** Callers who may not see the school's finances get no totals. */
    expenseSummary(call, {input}) {
      call.requirePermission('EXPENSE_MANAGE', 'FINANCE_SUMMARY_VIEW')
      // Such callers are answered, not refused: the figures are zero and this flag tells them
      // apart from a school without expenses.
      const restricted = !call.permissions.has('FINANCE_SUMMARY_VIEW')
      const expenses = restricted ? [] : findExpenses(call, input)
      const totalOf = (some: typeof expenses) => sumOf(some.map(({amount}) => amount))
      // Types without a matching expense are left out instead of appearing with a zero. The
      // largest total comes first in the answer.
      const byType = call.school.ExpenseType.all.flatMap(expense_type => {
        const ofType = expenses.filter(({expense_type_id}) => expense_type_id === expense_type.id)
        return ofType.length > 0 ? [{expense_type, total: totalOf(ofType), count: ofType.length}] : []
      })
      return {
        expenses_total: totalOf(expenses),
        count: expenses.length,
        restricted,
        by_type: byType.sort((one, other) => other.total - one.total),
      }
    },
  },

  mutations: {
    expenseCreate(call, {input}) {
      call.requirePermission('EXPENSE_MANAGE')
      const {Expense, ExpenseType} = call.school
      ExpenseType.get(input.expense_type_id)
      return Expense.add({
        ...input,
        amount: amountOf('amount', input.amount),
        description: filled('description', input.description),
        created_by_user_id: call.user.id,
      })
    },

    expenseUpdate(call, {input}) {
      call.requirePermission('EXPENSE_MANAGE')
      const {Expense, ExpenseType} = call.school
      // The type is looked up only when the change names one.
      if (input.expense_type_id) ExpenseType.get(input.expense_type_id)
      // The order of the spreads matters: clear_notes comes last and so wins over notes given in
      // the same input.
      return Expense.change(Expense.get(input.id), {
        ...input,
        amount: amountIfGiven('amount', input.amount),
        description: filledIfGiven('description', input.description),
        ...(input.clear_notes && {notes: null}),
      })
    },

    expenseDelete(call, {id}) {
      call.requirePermission('EXPENSE_MANAGE')
      const {Expense} = call.school
      return Expense.remove(Expense.get(id))
    },

    expenseTypeCreate(call, {input}) {
      call.requirePermission('EXPENSE_MANAGE')
      const {ExpenseType} = call.school
      // A new type goes to the end by default: with 4 types it gets 5. An explicit 0 or false is
      // kept, since ?? replaces only null and undefined.
      return ExpenseType.add({
        ...input,
        name: newName(call, input.name),
        is_active: input.is_active ?? true,
        sort_order: input.sort_order ?? ExpenseType.size + 1,
      })
    },

    expenseTypeUpdate(call, {input}) {
      call.requirePermission('EXPENSE_MANAGE')
      const {ExpenseType} = call.school
      // The type's own id is passed along, so that saving it under its present name is not refused
      // as a duplicate.
      const name = input.name ? newName(call, input.name, input.id) : undefined
      return ExpenseType.change(ExpenseType.get(input.id), {...input, name})
    },

    expenseTypeDelete(call, {id, replacement_type_id}) {
      call.requirePermission('EXPENSE_MANAGE')
      const {Expense, ExpenseType} = call.school
      const type = ExpenseType.get(id)
      const expenses = Expense.where({expense_type_id: id})
      // A type in use needs a replacement; an unused one can go without. The code lets a client
      // recognise this case and ask for another type.
      if (expenses.length > 0 && !replacement_type_id)
        throw conflict(hasExpenses, 'EXPENSE_TYPE_HAS_EXPENSES')
      // Moving expenses to the very type that is being deleted would leave them pointing at
      // nothing.
      if (replacement_type_id === id) throw invalid('replacement_type_id', hasExpenses)
      // The expenses move before the type is removed, so none refers to a missing type in between.
      for (const expense of expenses) {
        Expense.change(expense, {expense_type_id: ExpenseType.get(replacement_type_id!).id})
      }
      return ExpenseType.remove(type)
    },
  },

  sample({full}, random) {
    addExpenses(full, random)
  },
}

function findExpenses({school}: Call, filter: ExpenseListInputFilter | null | undefined) {
  const {date_from, date_to, expense_type_id} = filter ?? {}
  // Both bounds are inclusive, and a missing one leaves its side open: without date_to each day is
  // compared with itself. The same date in both picks that single day.
  return school.Expense.where({expense_type_id}).filter(
    ({expense_date: day}) => day >= (date_from ?? '') && day <= (date_to ?? day),
  )
}

function newName({school}: Call, name: string, ownId?: string) {
  const wanted = filled('name', name)
  // The comparison uses the name as filled returns it, which is also what gets stored. Without
  // ownId, as for a new type, every match counts as taken.
  if (school.ExpenseType.where({name: wanted}).some(({id}) => id !== ownId)) throw invalid('name', isTaken)
  return wanted
}

const isTaken = {ar: 'هذا النوع موجود من قبل', en: 'This type exists already'}
const hasExpenses = {
  ar: 'لهذا النوع مصاريف. اختر نوعاً آخر تُنقل إليه.',
  en: 'This type has expenses. Choose another type for them.',
}
