import {changedFields} from '#/components/changedFields'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import type {TuitionTemplateInfo} from '#/features/fee-types/feeTypes'
import {
  type InstallmentDraftRow,
  isScheduleChanged,
  rowsOf,
  toInstallmentInputs,
} from '#/school/finance/installmentRows'
import {isSameAmount, sumOf} from '#/school/finance/money'
import type {
  TuitionTemplateCreateInput,
  TuitionTemplateUpdateInput,
} from '#/school/finance/operations.generated'

/* The fields in the form of a fee type, and their conversion for the server. */

interface Named {
  readonly id: string
  readonly name: string
}

export interface FeeTypeDraft {
  readonly name: string
  readonly total_amount: string
  readonly notes: string
  /** A fee is for a grade, for a subject, or for neither. */
  readonly grade: Named | undefined
  readonly subject: Named | undefined
  /** For a grade's fee; undefined for the whole year. */
  readonly termId: string | undefined
  readonly is_default: boolean
  readonly is_active: boolean
  readonly rows: readonly InstallmentDraftRow[]
}

export const feeTypeDraftOf = (feeType: TuitionTemplateInfo | undefined): FeeTypeDraft => ({
  name: feeType?.name ?? '',
  total_amount: feeType ? String(sumOf([feeType.total_amount])) : '',
  notes: feeType?.notes ?? '',
  grade: feeType?.grade ?? undefined,
  subject: feeType?.subject ?? undefined,
  termId: feeType?.term_id ?? undefined,
  is_default: feeType?.is_default ?? false,
  is_active: feeType?.is_active ?? true,
  rows: rowsOf(feeType?.installments ?? []),
})

/** Fields that belong to a grade's fee go with the grade. */
const withoutGrade = {grade: undefined, termId: undefined, is_default: false}

export const chooseGradeOfFee = (grade: Named | undefined): Partial<FeeTypeDraft> =>
  grade?.id ? {grade, subject: undefined} : withoutGrade

export const chooseSubjectOfFee = (subject: Named | undefined): Partial<FeeTypeDraft> => ({
  ...withoutGrade,
  subject,
})

export const totalIn = ({total_amount}: Pick<FeeTypeDraft, 'total_amount'>): number =>
  parseDecimalInput(total_amount) ?? 0

/** All fields for the server, under its own names, so that a new one is sent with the others. */
const fieldsOf = ({grade, subject, termId, rows, ...fields}: FeeTypeDraft) => ({
  ...fields,
  total_amount: totalIn(fields),
})

export function newFeeTypeOf(draft: FeeTypeDraft): TuitionTemplateCreateInput {
  const {is_active, ...fields} = fieldsOf(draft)
  return {
    ...changedFields(fieldsOf(feeTypeDraftOf(undefined)), fields),
    name: draft.name.trim(),
    total_amount: totalIn(draft),
    ...(draft.grade && {grade_id: draft.grade.id, is_default: draft.is_default}),
    ...(draft.termId && {term_id: draft.termId}),
    ...(draft.subject && {subject_id: draft.subject.id}),
    ...(draft.rows.length > 0 && {installments: toInstallmentInputs(draft.rows)}),
  }
}

/** Whether amount or installments have changed: that may concern students who have such a plan already. */
export const hasNewTerms = (opened: FeeTypeDraft, draft: FeeTypeDraft): boolean =>
  !isSameAmount(totalIn(opened), totalIn(draft)) || isScheduleChanged(opened.rows, draft.rows)

/** The user's changes; undefined without any. */
export function feeTypeChangesOf(
  opened: FeeTypeDraft,
  draft: FeeTypeDraft,
): Omit<TuitionTemplateUpdateInput, 'id'> | undefined {
  const fields = changedFields(fieldsOf(opened), fieldsOf(draft))
  if (!isScheduleChanged(opened.rows, draft.rows)) return fields
  return {...fields, installments: toInstallmentInputs(draft.rows)}
}
