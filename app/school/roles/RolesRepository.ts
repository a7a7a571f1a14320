import * as operations from '#/school/roles/operations.generated'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** The school's roles, and who holds which, on the server. */
export class RolesRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  listRoles(name?: string) {
    const filter = name === undefined ? undefined : {name}
    return fetchAllPages(page => this.api.runGraphQLQuery(operations.roleList, {input: {...page, filter}}))
  }

  createRole(input: operations.RoleCreateInput) {
    return this.api.runGraphQLMutation(operations.roleCreate, {input})
  }

  updateRole(input: operations.RoleUpdateInput) {
    return this.api.runGraphQLMutation(operations.roleUpdate, {input})
  }

  deleteRole(id: string) {
    return this.api.runGraphQLMutation(operations.roleDelete, {id})
  }

  listUserRoles(userId: string) {
    const filter = {userId}
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.userRoleList, {input: {...page, filter}}),
    )
  }

  /** For the whole school, or for one grade or section. */
  assignUserRole(input: Omit<operations.UserRoleAssignInput, 'inherit'>) {
    return this.api.runGraphQLMutation(operations.userRoleAssign, {input: {...input, inherit: true}})
  }

  removeUserRole(id: string) {
    return this.api.runGraphQLMutation(operations.userRoleRemove, {id})
  }
}
