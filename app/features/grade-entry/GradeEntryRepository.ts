import * as assessments from '#/features/assessments/operations.generated'
import * as operations from '#/features/grade-entry/operations.generated'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** The students' marks on the server, those of single assessments and those of each day of a series. */
export class GradeEntryRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  loadStudentGrades(filter: operations.StudentGradeListInputFilter) {
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.studentGradeList, {input: {filter, ...page}}),
    )
  }

  /** The school's today without a date. */
  loadSeriesSession(input: operations.AssessmentSeriesSessionInput) {
    return this.api.runGraphQLQuery(operations.assessmentSeriesSession, {input})
  }

  /** Saves all of these marks or none; the answer holds every mark of the assessment or day. */
  saveGradeBatch(input: operations.StudentGradeBatchSaveInput) {
    return this.api.runGraphQLMutation(operations.studentGradeBatchSave, {input})
  }

  /** The days of a series on which a student of the section was marked. */
  listSeriesOccurrences(series_id: string, section_id: string) {
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(assessments.assessmentSeriesOccurrenceList, {
        input: {series_id, section_id, ...page},
      }),
    )
  }

  deleteSeriesOccurrence(id: string, clearGrades: boolean) {
    const variables = {id, ...(clearGrades && {clear_grades: true})}
    return this.api.runGraphQLMutation(assessments.assessmentSeriesOccurrenceDelete, variables)
  }
}
