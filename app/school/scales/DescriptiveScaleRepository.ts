import * as operations from '#/school/scales/operations.generated'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** The school's descriptive scales on the server: grades in words. */
export class DescriptiveScaleRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  fetchTemplates() {
    return fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.descriptiveScaleTemplateList, {input: page}),
    )
  }

  /** A new scale has no levels. */
  createTemplate(name: string) {
    return this.api.runGraphQLMutation(operations.descriptiveScaleTemplateCreate, {input: {name}})
  }

  renameTemplate(id: string, name: string) {
    return this.api.runGraphQLMutation(operations.descriptiveScaleTemplateUpdate, {input: {id, name}})
  }

  deleteTemplate(id: string) {
    return this.api.runGraphQLMutation(operations.descriptiveScaleTemplateDelete, {id})
  }

  /** The best level first. */
  async fetchLevels(template_id: string) {
    const filter = {template_id}
    const levels = await fetchAllPages(page =>
      this.api.runGraphQLQuery(operations.descriptiveScaleLevelList, {input: {filter, ...page}}),
    )
    return levels.sort((one, other) => one.order - other.order)
  }

  createLevel(input: operations.DescriptiveScaleLevelCreateInput) {
    return this.api.runGraphQLMutation(operations.descriptiveScaleLevelCreate, {input})
  }

  /** A field that is null is emptied; one that is left out stays. */
  updateLevel(input: operations.DescriptiveScaleLevelUpdateInput) {
    return this.api.runGraphQLMutation(operations.descriptiveScaleLevelUpdate, {input})
  }

  deleteLevel(id: string) {
    return this.api.runGraphQLMutation(operations.descriptiveScaleLevelDelete, {id})
  }
}
