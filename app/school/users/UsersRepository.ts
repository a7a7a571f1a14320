import type {Role} from '#/api/types.generated'
import * as operations from '#/school/users/operations.generated'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {newestFirst} from '#/session/newestFirst'
import {normalizePhoneNumber} from '#/session/phone'
import {service} from '#/shell/service'

/** How many people come at a time while a list is scrolled. */
const pageSize = 20

export interface SchoolUsersFilter {
  /** Without any, people of all roles. */
  readonly roles?: readonly Role[] | undefined
  readonly search?: string | undefined
}

/** The accounts of the school's staff, parents and students on the server. */
export class UsersRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  /** One page of the people that a filter lets through. Phone numbers are found in the school's own form. */
  listSchoolUsers({roles = [], search}: SchoolUsersFilter, offset: number, limit = pageSize) {
    const ofRoles = roles.length === 1 ? {role: roles[0]} : roles.length > 1 ? {roles} : {}
    const filter = {...ofRoles, search: search && normalizePhoneNumber(search)}
    const input = {filter, limit, offset, order: newestFirst}
    return this.api.runGraphQLQuery(operations.schoolUserList, {input})
  }

  getSchoolUser(id: string) {
    return this.api.runGraphQLQuery(operations.schoolUserGet, {id})
  }

  createSchoolUser(input: operations.SchoolUserCreateInput) {
    return this.api.runGraphQLMutation(operations.schoolUserCreate, {input})
  }

  /** Changes names, phone, e-mail and photo; those of students and parents too. */
  updateSchoolUser(input: operations.SchoolUserUpdateInput) {
    return this.api.runGraphQLMutation(operations.schoolUserUpdate, {input})
  }

  changeUserPassword(input: operations.SchoolUserPasswordChangeInput) {
    return this.api.runGraphQLMutation(operations.schoolUserPasswordChange, {input})
  }

  loadSchoolUserDeletePreview(id: string) {
    return this.api.runGraphQLQuery(operations.schoolUserDeletePreview, {id})
  }

  deleteSchoolUser(id: string) {
    return this.api.runGraphQLMutation(operations.schoolUserDelete, {id})
  }
}
