import * as operations from '#/features/custom-fields/operations.generated'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** The school's own fields of its students' records, on the server. */
export class StudentCustomFieldRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  loadStudentCustomFields(include_inactive = false) {
    return this.api.runGraphQLQuery(operations.studentCustomFieldList, {include_inactive})
  }

  createField(input: operations.StudentCustomFieldCreateInput) {
    return this.api.runGraphQLMutation(operations.studentCustomFieldCreate, {input})
  }

  updateField(input: operations.StudentCustomFieldUpdateInput) {
    return this.api.runGraphQLMutation(operations.studentCustomFieldUpdate, {input})
  }

  reorderFields(ordered_ids: readonly string[]) {
    return this.api.runGraphQLMutation(operations.studentCustomFieldReorder, {input: {ordered_ids}})
  }

  deleteField(id: string) {
    return this.api.runGraphQLMutation(operations.studentCustomFieldDelete, {id})
  }
}
