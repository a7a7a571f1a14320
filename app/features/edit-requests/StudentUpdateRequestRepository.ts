import type {StudentUpdateRequestStatus} from '#/api/types.generated'
import * as operations from '#/features/edit-requests/operations.generated'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** Selects requests; all of them without a filter. */
export interface EditRequestFilter {
  readonly status?: StudentUpdateRequestStatus
  readonly student_user_id?: string
}

/** The parents' requests for changes of their children's records, on the server. */
export class StudentUpdateRequestRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  listRequests(filter: EditRequestFilter, offset = 0, limit = 30) {
    const input = {...filter, limit, offset}
    return this.api.runGraphQLQuery(operations.studentUpdateRequestList, {input})
  }

  reviewRequest(input: operations.StudentUpdateRequestReviewInput) {
    return this.api.runGraphQLMutation(operations.studentUpdateRequestReview, {input})
  }

  /** Asks the parents of these students to look through their data. */
  requestStudentUpdatesFromParents(student_user_ids: readonly string[]) {
    return this.api.runGraphQLMutation(operations.studentUpdateRequestNotify, {input: {student_user_ids}})
  }
}
