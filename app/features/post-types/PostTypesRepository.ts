import {postTypeSettingList, schoolPostTypeList} from '#/features/post-types/operations.generated'
import {SchoolApi} from '#/session/SchoolApi'
import {service} from '#/shell/service'

/** The kinds of announcement that the school writes, its own among them. */
export class PostTypesRepository {
  constructor(private readonly api = service(SchoolApi)) {}

  async listPostTypeSettings() {
    return (await this.api.runGraphQLQuery(postTypeSettingList)).items
  }

  async listTypes({includeInactive = false} = {}) {
    const input = {include_inactive: includeInactive}
    return (await this.api.runGraphQLQuery(schoolPostTypeList, {input})).items
  }
}
