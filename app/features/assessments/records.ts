import type {
  AssessmentCategoryFields,
  AssessmentFields,
  AssessmentSeriesFields,
} from '#/features/assessments/fragments.generated'

/** The server's records, under the names by which the screens know them. */
export type AssessmentCategory = AssessmentCategoryFields
export type AssessmentItem = AssessmentFields
export type AssessmentSeriesItem = AssessmentSeriesFields
