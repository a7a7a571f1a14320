import type {BannerFields} from '#/features/banners/fragments.generated'
import * as operations from '#/features/banners/operations.generated'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** One of the pictures at the top of a home. */
export type HomeBanner = BannerFields

/** The school's banners on the server. */
export class BannersRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  /** In the order in which they are shown. */
  async list(input: operations.BannerListInput): Promise<readonly HomeBanner[]> {
    return (await this.api.runGraphQLQuery(operations.bannerList, {input})).items
  }

  create(input: operations.BannerCreateInput) {
    return this.api.runGraphQLMutation(operations.bannerCreate, {input})
  }

  update(input: operations.BannerUpdateInput) {
    return this.api.runGraphQLMutation(operations.bannerUpdate, {input})
  }

  delete(id: string) {
    return this.api.runGraphQLMutation(operations.bannerDelete, {id})
  }

  reorder(input: operations.BannerReorderInput) {
    return this.api.runGraphQLMutation(operations.bannerReorder, {input})
  }
}
