import type {AssessmentSeriesOccurrenceListItems} from '#/features/assessments/operations.generated'
import type {StudentGradeFields} from '#/features/grade-entry/fragments.generated'
import type {
  AssessmentSeriesSession,
  StudentGradeBatchSaveInputGrades,
} from '#/features/grade-entry/operations.generated'

/** The server's records, under the names by which the screens know them. */
export type StudentGradeRecord = StudentGradeFields
export type SeriesSession = AssessmentSeriesSession
export type SessionRosterRow = AssessmentSeriesSession['roster'][number]
export type SessionOccurrence = AssessmentSeriesOccurrenceListItems

/** One mark to save: a score, a level, or that it is taken away. */
export type GradeSaveRow = StudentGradeBatchSaveInputGrades
