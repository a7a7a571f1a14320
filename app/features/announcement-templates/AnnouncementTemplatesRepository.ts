/*
 * Reads, creates and deletes announcement templates through GraphQL operations, keeping no copy of
 * them.
 */
import * as operations from '#/features/announcement-templates/operations.generated'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** Templates for announcements on the server: the user's own, and those for all staff. */
export class AnnouncementTemplatesRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  /**
   * The filter stays the same for the whole listing, while fetchAllPages supplies the paging
   * fields that are spread beside it in the input of each request.
   */
  listTemplates(visibility: 'MINE' | 'PUBLIC') {
    const filter = {visibility}
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.announcementTemplateList, {input: {filter, ...page}}),
    )
  }

  createTemplate(input: operations.AnnouncementTemplateCreateInput) {
    return this.api.runGraphQLMutation(operations.announcementTemplateCreate, {input})
  }

  deleteTemplate(id: string) {
    return this.api.runGraphQLMutation(operations.announcementTemplateDelete, {id})
  }
}
