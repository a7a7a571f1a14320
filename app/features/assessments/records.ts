import type {
  AssessmentCategoryFields,
  AssessmentFields,
  AssessmentSeriesFields,
} from '#/features/assessments/fragments.generated'

/** The server's records, under the names by which the screens know them. */
export type AssessmentCategory = AssessmentCategoryFields
export type AssessmentItem = AssessmentFields
export type AssessmentSeriesItem = AssessmentSeriesFields

/** A single assessment, or a series. */
export type Marked = {readonly single: AssessmentItem} | {readonly series: AssessmentSeriesItem}

export const keyOfMarked = (marked: Marked): string =>
  'single' in marked ? `a:${marked.single.id}` : `s:${marked.series.id}`
