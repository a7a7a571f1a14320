import type {TeacherAssignmentFields} from '#/school/teacher-assignments/fragments.generated'
import * as operations from '#/school/teacher-assignments/operations.generated'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {newestFirst} from '#/session/newestFirst'
import {service} from '#/shell/service'

/** A subject that a teacher teaches in a section, in one year. */
export type TeacherAssignmentItem = TeacherAssignmentFields

/** How many come at a time. All are searched on the device, so that few large pages do better than many small ones. */
const pageSize = 100

/** The teachers' classes and subjects on the server. */
export class TeacherAssignmentsRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  listAssignments(filter: operations.TeacherAssignmentListInputFilter, offset: number, limit = pageSize) {
    const input = {filter, limit, offset, order: newestFirst}
    return this.api.runGraphQLQuery(operations.teacherAssignmentList, {input})
  }

  listAllAssignments(filter: operations.TeacherAssignmentListInputFilter) {
    return fetchAllPages(({offset, limit}) => this.listAssignments(filter, offset, limit))
  }

  /** Replaces all subjects of the teacher in the section. */
  setSubjects(input: operations.TeacherAssignmentSetInput) {
    return this.api.runGraphQLMutation(operations.teacherAssignmentSet, {input})
  }
}
