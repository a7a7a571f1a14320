import * as operations from '#/features/excuses/operations.generated'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {newestFirst} from '#/session/newestFirst'
import {service} from '#/shell/service'

/** The excuses that parents send, on the server. */
export class AbsenceExcuseRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  listExcuses(filter: operations.AbsenceExcuseListInputFilter, offset: number, limit = 20) {
    const input = {filter, limit, offset, order: newestFirst}
    return this.api.runGraphQLQuery(operations.absenceExcuseList, {input})
  }

  reviewExcuse(input: operations.AbsenceExcuseReviewInput) {
    return this.api.runGraphQLMutation(operations.absenceExcuseReview, {input})
  }

  deleteExcuse(id: string) {
    return this.api.runGraphQLMutation(operations.absenceExcuseDelete, {id})
  }
}
