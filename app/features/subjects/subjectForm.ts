import type {GradingMethod} from '#/api/types.generated'
import {changedFields} from '#/components/changedFields'
import {filledFields} from '#/components/filledFields'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import type {TermInfo} from '#/school/academic/records'
import type {SubjectCreateInput, SubjectUpdateInput} from '#/school/subjects/operations.generated'
import type {SubjectItem} from '#/school/subjects/SubjectItem'
import type {TextKey} from '#/shell/texts/Texts'

/* The fields in the form of a subject, and their conversion for the server. */

export interface SubjectDraft {
  readonly name: string
  /** Empty for a subject without a grade; undefined while none is chosen. */
  readonly gradeId: string | undefined
  readonly terms: SubjectTerms
  readonly grading_method: GradingMethod
  readonly max_grade: string
  readonly passing_grade: string
  readonly sessions_per_week: number
  readonly scaleId: string | undefined
}

export interface SubjectTerms {
  readonly isWholeYear: boolean
  /** None for the whole year. */
  readonly ids: readonly string[]
}

export const wholeYear: SubjectTerms = {isWholeYear: true, ids: []}

const usualNumbers = {max_grade: '100', passing_grade: '50', sessions_per_week: 3}

export const newSubject = (terms: SubjectTerms): SubjectDraft => ({
  name: '',
  gradeId: undefined,
  terms,
  grading_method: 'NUMERIC',
  ...usualNumbers,
  scaleId: undefined,
})

export const draftOf = (subject: SubjectItem): SubjectDraft => ({
  name: subject.name,
  gradeId: subject.grade_id ?? '',
  terms: subject.is_whole_year ? wholeYear : {isWholeYear: false, ids: subject.terms.map(({id}) => id)},
  grading_method: subject.grading_method,
  max_grade: String(subject.max_grade ?? usualNumbers.max_grade),
  passing_grade: String(subject.passing_grade ?? usualNumbers.passing_grade),
  sessions_per_week: subject.sessions_per_week ?? usualNumbers.sessions_per_week,
  scaleId: subject.descriptive_scale_template_id ?? undefined,
})

/** A choice of terms; all of them are the whole year. */
export const termsFrom = (ids: readonly string[], terms: readonly TermInfo[]): SubjectTerms =>
  ids.length === terms.length ? wholeYear : {isWholeYear: false, ids}

/** The problem that keeps the subject from being saved. */
export function problemOf(draft: SubjectDraft): TextKey | undefined {
  const [most, passing] = [parseDecimalInput(draft.max_grade), parseDecimalInput(draft.passing_grade)]
  if (draft.grading_method === 'DESCRIPTIVE') {
    // The limits in numbers are hidden then, and could not be corrected.
    if (!draft.scaleId) return 'Choose a grading scale'
  } else if (most !== undefined && passing !== undefined && most < passing) {
    return 'Passing grade cannot exceed max grade'
  }
  if (draft.gradeId === undefined) return 'Select grade'
  if (!draft.terms.isWholeYear && draft.terms.ids.length === 0) return 'Select term'
  return undefined
}

/** All fields for the server, under its own names, so that a new one is sent with the others. */
const fieldsOf = ({gradeId, terms, scaleId, ...fields}: SubjectDraft) => ({
  ...fields,
  name: fields.name.trim(),
  max_grade: parseDecimalInput(fields.max_grade) ?? null,
  passing_grade: parseDecimalInput(fields.passing_grade) ?? null,
  descriptive_scale_template_id: (fields.grading_method === 'DESCRIPTIVE' && scaleId) || null,
})

const termFieldsOf = ({isWholeYear, ids}: SubjectTerms) =>
  isWholeYear ? {whole_year: true} : {term_ids: ids}

export const createInputOf = (draft: SubjectDraft, yearId: string | undefined): SubjectCreateInput =>
  filledFields({
    ...fieldsOf(draft),
    ...termFieldsOf(draft.terms),
    ...(draft.terms.isWholeYear && {academic_year_id: yearId}),
    grade_id: draft.gradeId || null,
  })

/** The form's changes; undefined without any. */
export function changesOf(
  subject: SubjectItem,
  draft: SubjectDraft,
): Omit<SubjectUpdateInput, 'id'> | undefined {
  const fields = changedFields(subject, fieldsOf(draft))
  const terms = haveSameTerms(draftOf(subject).terms, draft.terms) ? undefined : termFieldsOf(draft.terms)
  return fields || terms ? {...fields, ...terms} : undefined
}

const haveSameTerms = (one: SubjectTerms, other: SubjectTerms): boolean =>
  one.isWholeYear === other.isWholeYear && [...one.ids].sort().join() === [...other.ids].sort().join()

/** The terms in which the subject would no longer be taught. */
export const removedTerms = (opened: SubjectItem, {isWholeYear, ids}: SubjectTerms) =>
  isWholeYear ? [] : opened.terms.filter(({id}) => !ids.includes(id))
