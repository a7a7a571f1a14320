import {type SubjectListInputFilter, subjectGet, subjectList} from '#/features/subjects/operations.generated'
import {fetchAllPages} from '#/session/fetchAllPages'
import {SchoolApi} from '#/session/SchoolApi'
import {service} from '#/shell/service'

/** The school's subjects on the server. */
export class SubjectsRepository {
  constructor(private readonly api = service(SchoolApi)) {}

  /** The newest first. */
  loadSubjects(filter: SubjectListInputFilter) {
    const order = {field: 'created_at', direction: 'DESC'} as const
    return fetchAllPages(page => this.api.runGraphQLQuery(subjectList, {input: {filter, order, ...page}}))
  }

  getSubject(id: string) {
    return this.api.runGraphQLQuery(subjectGet, {id})
  }
}
