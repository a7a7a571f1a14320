import {studentUpdateRequestNotify} from '#/features/edit-requests/operations.generated'
import {SchoolApi} from '#/session/SchoolApi'
import {service} from '#/shell/service'

/** What parents ask the school to change of their children's records. */
export class StudentUpdateRequestRepository {
  constructor(private readonly api = service(SchoolApi)) {}

  /** Asks the parents of these students to look through their data. */
  requestStudentUpdatesFromParents(student_user_ids: readonly string[]) {
    return this.api.runGraphQLMutation(studentUpdateRequestNotify, {input: {student_user_ids}})
  }
}
