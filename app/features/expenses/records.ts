import type {ExpenseFields, ExpenseTypeFields} from '#/school/finance/fragments.generated'

/** One expense of the school. */
export type ExpenseInfo = ExpenseFields

/** A type of expense, such as electricity or repairs. */
export type ExpenseTypeInfo = ExpenseTypeFields
