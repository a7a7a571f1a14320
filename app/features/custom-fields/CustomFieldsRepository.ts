import {studentCustomFieldList} from '#/features/custom-fields/operations.generated'
import {SchoolApi} from '#/session/SchoolApi'
import {service} from '#/shell/service'

/** What a school wants to know of its students beside what every school does, on the server. */
export class CustomFieldsRepository {
  constructor(private readonly api = service(SchoolApi)) {}

  loadStudentCustomFields(include_inactive = false) {
    return this.api.runGraphQLQuery(studentCustomFieldList, {include_inactive})
  }
}
