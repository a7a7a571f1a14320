import type {ExpenseFields, ExpenseTypeFields} from '#/school/finance/fragments.generated'

/** What the school has spent on one thing. */
export type ExpenseInfo = ExpenseFields

/** What expenses are grouped by: electricity, repairs. */
export type ExpenseTypeInfo = ExpenseTypeFields
