import * as operations from '#/features/post-types/operations.generated'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** The types of announcement on the server, the school's own among them. */
export class PostTypesRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  async listPostTypeSettings() {
    return (await this.api.runGraphQLQuery(operations.postTypeSettingList)).items
  }

  /** Without an audience it stays as it is. */
  updatePostTypeSetting(input: operations.PostTypeSettingUpdateInput) {
    return this.api.runGraphQLMutation(operations.postTypeSettingUpdate, {input})
  }

  async listTypes({includeInactive = false} = {}) {
    const input = {include_inactive: includeInactive}
    return (await this.api.runGraphQLQuery(operations.schoolPostTypeList, {input})).items
  }

  createType(input: operations.SchoolPostTypeCreateInput) {
    return this.api.runGraphQLMutation(operations.schoolPostTypeCreate, {input})
  }

  updateType(input: operations.SchoolPostTypeUpdateInput) {
    return this.api.runGraphQLMutation(operations.schoolPostTypeUpdate, {input})
  }

  deleteType(id: string) {
    return this.api.runGraphQLMutation(operations.schoolPostTypeDelete, {id})
  }

  reorderTypes(ordered_ids: readonly string[]) {
    return this.api.runGraphQLMutation(operations.schoolPostTypeReorder, {input: {ordered_ids}})
  }

  createSubtype(input: operations.SchoolPostSubtypeCreateInput) {
    return this.api.runGraphQLMutation(operations.schoolPostSubtypeCreate, {input})
  }

  updateSubtype(input: operations.SchoolPostSubtypeUpdateInput) {
    return this.api.runGraphQLMutation(operations.schoolPostSubtypeUpdate, {input})
  }

  deleteSubtype(id: string) {
    return this.api.runGraphQLMutation(operations.schoolPostSubtypeDelete, {id})
  }

  reorderSubtypes(post_type_id: string, ordered_ids: readonly string[]) {
    return this.api.runGraphQLMutation(operations.schoolPostSubtypeReorder, {
      input: {post_type_id, ordered_ids},
    })
  }
}
