import {changedFields} from '#/components/changedFields'
import {addDays, formatIsoDate, parseIsoDate} from '#/components/format/dates'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {isSameAmount, sumOf} from '#/school/finance/money'
import type {TuitionPlanCreateInputInstallments} from '#/school/finance/operations.generated'
import type {TextKey} from '#/shell/texts/Texts'

/* The installments in a form, and their conversion for the server. */

export interface InstallmentDraftRow {
  /** Tells the rows apart while they are edited. */
  readonly key: number
  /** An ISO day; empty while none is picked. */
  readonly dueDate: string
  readonly amount: string
  readonly note: string
}

interface Installment {
  readonly due_date: string
  readonly amount: number
  readonly note: string | null
}

export const rowsOf = (installments: readonly Installment[]): readonly InstallmentDraftRow[] =>
  installments.map(({due_date, amount, note}, key) => ({
    key,
    dueDate: due_date.slice(0, 10),
    amount: String(sumOf([amount])),
    note: note ?? '',
  }))

export const withNewRow = (rows: readonly InstallmentDraftRow[]): readonly InstallmentDraftRow[] => [
  ...rows,
  {key: Math.max(-1, ...rows.map(({key}) => key)) + 1, dueDate: '', amount: '', note: ''},
]

const amountIn = ({amount}: InstallmentDraftRow) => parseDecimalInput(amount) ?? 0

export const sumOfRows = (rows: readonly InstallmentDraftRow[]): number => sumOf(rows.map(amountIn))

/** For rows without a problem. */
export const toInstallmentInputs = (
  rows: readonly InstallmentDraftRow[],
): TuitionPlanCreateInputInstallments[] =>
  rows.map(row => ({
    due_date: row.dueDate,
    amount: amountIn(row),
    ...(row.note.trim() && {note: row.note.trim()}),
  }))

/** Whether the user has changed the schedule since the form was opened. */
export const isScheduleChanged = (
  opened: readonly InstallmentDraftRow[],
  rows: readonly InstallmentDraftRow[],
): boolean =>
  changedFields({rows: toInstallmentInputs(opened)}, {rows: toInstallmentInputs(rows)}) !== undefined

/**
 * Why a schedule cannot be saved: the first row that is not complete, or several that do not belong together. One
 * installment alone may be less than the whole.
 */
export function validateInstallmentSchedule(
  rows: readonly InstallmentDraftRow[],
  target: number,
): TextKey | undefined {
  for (const row of rows) {
    if (!parseIsoDate(row.dueDate)) return 'Set a due date for every installment'
    if (amountIn(row) <= 0) return 'Enter an amount greater than zero for every installment'
  }
  if (rows.length < 2) return undefined
  if (!isSameAmount(sumOfRows(rows), target)) return 'Installment amounts must add up to the plan amount'
  const days = rows.map(({dueDate}) => dueDate).sort()
  const yearLater = formatIsoDate(addDays(parseIsoDate(days[0]!)!, 365))
  return days.at(-1)! < yearLater ? undefined : 'All installments must fall within one year'
}

/** "33.3%": an installment's part of the whole, with one decimal where there is one. */
export function percentOfTarget(amount: number | undefined, target: number): string | undefined {
  if (!amount || amount < 0 || target <= 0) return undefined
  // Binary fractions lack a hair: a half must still be rounded up.
  return `${Math.round(Number(((amount / target) * 1000).toFixed(6))) / 10}%`
}
