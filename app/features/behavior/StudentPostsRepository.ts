import * as operations from '#/features/behavior/operations.generated'
import {fetchAllPages, fetchAllPagesWithTotal} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** The notes of teachers and parents about one student, on the server. */
export class StudentPostsRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  listHomePositives(student_user_id: string) {
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.homePositiveList, {input: {...page, student_user_id}}),
    )
  }

  listBehaviorPosts(student_user_id: string) {
    return fetchAllPagesWithTotal(page =>
      this.api.runGraphQLQuery(operations.studentBehaviorPosts, {input: {...page, student_user_id}}),
    )
  }

  listNotesSkillsPosts(student_user_id: string) {
    return fetchAllPagesWithTotal(page =>
      this.api.runGraphQLQuery(operations.studentNotesSkillsPosts, {input: {...page, student_user_id}}),
    )
  }

  loadStudentBehaviorCounts(studentUserId: string) {
    return this.api.runGraphQLQuery(operations.studentBehaviorSummary, {studentUserId})
  }
}
