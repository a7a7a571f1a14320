import {formatScore} from '#/components/format/formatScore'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import type {Weighed} from '#/features/assessments/AssessmentSetupBloc'
import type {AssessmentCategory, Marked} from '#/features/assessments/records'

/** The form's fields. */
export interface AssessmentForm {
  readonly name: string
  readonly categoryId: string | undefined
  readonly isRecurring: boolean
  readonly maxScore: string
  readonly weight: string
  readonly rotationSize: string
}

/** The form's first state: for a new assessment, for an edited one, or for one that is to recur. */
export function openedForm(edited: Marked | undefined, isRecurring = false): AssessmentForm {
  if (!edited) {
    return {name: '', categoryId: undefined, isRecurring, maxScore: '100', weight: '100', rotationSize: ''}
  }
  const series = 'series' in edited ? edited.series : undefined
  const {name, assessment_category_id, max_score, weight_percent} =
    series ?? (edited as {single: never}).single
  return {
    name,
    categoryId: assessment_category_id,
    isRecurring: isRecurring || series !== undefined,
    maxScore: String(max_score || 100),
    weight: String(weight_percent),
    rotationSize: String(series?.rotation_size ?? ''),
  }
}

/** The chosen type; until one is chosen, the usual one. */
export const categoryOf = (
  {categoryId}: AssessmentForm,
  categories: readonly AssessmentCategory[],
): AssessmentCategory | undefined =>
  categories.find(({id}) => id === categoryId) ??
  categories.find(category => category.is_default) ??
  categories[0]

/** The field that keeps an assessment from being saved. */
export type AssessmentProblem = 'category' | 'maxScore' | 'weight' | 'recurringExam' | 'rotationSize'

export interface AssessmentValues {
  readonly name: string
  readonly assessment_category_id: string
  readonly max_score: number
  readonly weight_percent: number
  readonly rotation_size: number | null
}

/** The values to save, or the first problem. Levels have no maximum of their own. */
export function readForm(
  form: AssessmentForm,
  category: AssessmentCategory | undefined,
  isDescriptive: boolean,
): {readonly values: AssessmentValues} | {readonly problem: AssessmentProblem} {
  const maxScore = isDescriptive ? 100 : parseDecimalInput(form.maxScore)
  const weight = parseDecimalInput(form.weight)
  const rotation = form.rotationSize.trim() ? parseDecimalInput(form.rotationSize) : null
  if (!category) return {problem: 'category'}
  // Every mark is divided by it.
  if (!maxScore || maxScore < 0) return {problem: 'maxScore'}
  if (weight === undefined) return {problem: 'weight'}
  if (form.isRecurring && category.is_exam) return {problem: 'recurringExam'}
  if (form.isRecurring && rotation !== null && !(rotation && rotation > 0)) return {problem: 'rotationSize'}
  return {
    values: {
      name: form.name.trim() || category.name,
      assessment_category_id: category.id,
      max_score: maxScore,
      weight_percent: weight,
      rotation_size: rotation ?? null,
    },
  }
}

/** The sum of the subject's weights after saving: the edited assessment counts as it is in the form. */
export function weightTotal(weighed: readonly Weighed[], editedId: string | undefined, weight: string) {
  const others = weighed.filter(({id}) => id !== editedId)
  const total = others.reduce((sum, {weight_percent}) => sum + weight_percent, parseDecimalInput(weight) ?? 0)
  return {total: formatScore(total), isOff: Math.abs(total - 100) > 0.01}
}
