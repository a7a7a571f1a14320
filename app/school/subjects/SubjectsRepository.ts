import * as operations from '#/school/subjects/operations.generated'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {newestFirst} from '#/session/newestFirst'
import {service} from '#/shell/service'

/** The school's subjects and their books on the server. */
export class SubjectsRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  /** The newest first. */
  loadSubjects(filter: operations.SubjectListInputFilter) {
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.subjectList, {input: {filter, order: newestFirst, ...page}}),
    )
  }

  getSubject(id: string) {
    return this.api.runGraphQLQuery(operations.subjectGet, {id})
  }

  createSubject(input: operations.SubjectCreateInput) {
    return this.api.runGraphQLMutation(operations.subjectCreate, {input})
  }

  updateSubject(input: operations.SubjectUpdateInput) {
    return this.api.runGraphQLMutation(operations.subjectUpdate, {input})
  }

  /** Deletes the subject's lessons in the timetable as well. */
  deleteSubject(id: string) {
    return this.api.runGraphQLMutation(operations.subjectDelete, {id})
  }

  /** The newest first. */
  loadSubjectBooks(subject_id: string) {
    const filter = {subject_id}
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.subjectBookList, {input: {filter, order: newestFirst, ...page}}),
    )
  }

  createSubjectBook(input: operations.SubjectBookCreateInput) {
    return this.api.runGraphQLMutation(operations.subjectBookCreate, {input})
  }

  updateSubjectBook(input: operations.SubjectBookUpdateInput) {
    return this.api.runGraphQLMutation(operations.subjectBookUpdate, {input})
  }

  deleteSubjectBook(id: string) {
    return this.api.runGraphQLMutation(operations.subjectBookDelete, {id})
  }
}
