import type {ParentHomeModuleItemFields} from '#/features/parent-home/fragments.generated'
import * as operations from '#/features/parent-home/operations.generated'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** One tile of the home that parents see in their program. */
export type ParentHomeModule = ParentHomeModuleItemFields

/** The tiles of the parents' home, on the server. */
export class ParentHomeModulesRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  /** In the order in which parents see them. */
  async list(): Promise<readonly ParentHomeModule[]> {
    return (await this.api.runGraphQLQuery(operations.parentHomeModuleList)).items
  }

  /** Whether parents have a page for the school's achievements. */
  async hasAchievements(): Promise<boolean> {
    return (await this.list()).every(({key, visible}) => key !== 'ACHIEVEMENTS' || visible)
  }

  update(input: operations.ParentHomeModuleUpdateInput) {
    return this.api.runGraphQLMutation(operations.parentHomeModuleUpdate, {input})
  }

  reorder(ordered_keys: readonly string[]) {
    return this.api.runGraphQLMutation(operations.parentHomeModuleReorder, {input: {ordered_keys}})
  }
}
