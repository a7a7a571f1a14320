/*
 * Turns each request about assessments, series and categories into one GraphQL query or mutation.
 * It keeps no state: the results go back to the caller, and AssessmentSetupBloc is what stores
 * them and reloads them after changes. Categories, series and the full list of assessments are
 * gathered over all pages, while the list on screen is fetched one page at a time.
 */
import * as operations from '#/features/assessments/operations.generated'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {newestFirst} from '#/session/newestFirst'
import {service} from '#/shell/service'

/** The school's assessments, those that recur, and their categories on the server. */
export class AssessmentSetupRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  async loadAssessmentCategories() {
    const categories = await fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.assessmentCategoryList, {input: page}),
    )
    // The order matters to callers: the bloc moves categories by their position in this list, and
    // the form falls back on the first one when none is marked as the default.
    return categories.sort((one, other) => one.order - other.order)
  }

  createAssessmentCategory(input: operations.AssessmentCategoryCreateInput) {
    return this.api.runGraphQLMutation(operations.assessmentCategoryCreate, {input})
  }

  updateAssessmentCategory(input: operations.AssessmentCategoryUpdateInput) {
    return this.api.runGraphQLMutation(operations.assessmentCategoryUpdate, {input})
  }

  deleteAssessmentCategory(id: string) {
    return this.api.runGraphQLMutation(operations.assessmentCategoryDelete, {id})
  }

  /**
   * Fetches one page only. With the default limit, an offset of 40 asks for the 41st to the 60th
   * assessment, counted from the newest.
   */
  loadAssessmentsPage(subject_id: string, term_id: string | undefined, offset: number, limit = 20) {
    const input = {filter: {subject_id, term_id}, limit, offset, order: newestFirst}
    return this.api.runGraphQLQuery(operations.assessmentList, {input})
  }

  /**
   * Goes through the same query as the visible list, but with the offset and limit that
   * `fetchAllPages` hands over. The form needs this to add up weights, because the visible list
   * may hold only its first pages.
   */
  loadAllAssessments(subjectId: string, termId?: string) {
    return fetchAllPages(({offset, limit}) => this.loadAssessmentsPage(subjectId, termId, offset, limit))
  }

  createAssessment(input: operations.AssessmentCreateInput) {
    return this.api.runGraphQLMutation(operations.assessmentCreate, {input})
  }

  updateAssessment(input: operations.AssessmentUpdateInput) {
    return this.api.runGraphQLMutation(operations.assessmentUpdate, {input})
  }

  /** An assessment with marks is only deleted with `clearGrades`. */
  deleteAssessment(id: string, clearGrades: boolean) {
    // Spreading `false` adds nothing, so the variables are just `{id}` unless the marks are to be
    // cleared. The flag is never sent as false.
    const variables = {id, ...(clearGrades && {clear_grades: true})}
    return this.api.runGraphQLMutation(operations.assessmentDelete, variables)
  }

  /** With paused ones, unless told otherwise. */
  loadAssessmentSeries(subject_id: string, term_id?: string, include_inactive = true) {
    // The filter stays the same for each page; only the paging fields from `page` are added to it.
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.assessmentSeriesList, {
        input: {subject_id, term_id, include_inactive, ...page},
      }),
    )
  }

  createAssessmentSeries(input: operations.AssessmentSeriesCreateInput) {
    return this.api.runGraphQLMutation(operations.assessmentSeriesCreate, {input})
  }

  updateAssessmentSeries(input: operations.AssessmentSeriesUpdateInput) {
    return this.api.runGraphQLMutation(operations.assessmentSeriesUpdate, {input})
  }

  convertAssessmentToSeries(input: operations.AssessmentSeriesConvertInput) {
    return this.api.runGraphQLMutation(operations.assessmentSeriesConvert, {input})
  }

  deleteAssessmentSeries(id: string) {
    return this.api.runGraphQLMutation(operations.assessmentSeriesDelete, {id})
  }

  copyAssessmentsToTargets(input: operations.AssessmentCopyInput) {
    return this.api.runGraphQLMutation(operations.assessmentCopy, {input})
  }
}
