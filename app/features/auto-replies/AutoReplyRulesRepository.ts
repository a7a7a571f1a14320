import type {AutoReplyRuleFields} from '#/features/auto-replies/fragments.generated'
import * as operations from '#/features/auto-replies/operations.generated'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** A time at which the school answers parents by itself, and its text. */
export type AutoReplyRuleRecord = AutoReplyRuleFields

export class AutoReplyRulesRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  listRules(): Promise<readonly AutoReplyRuleRecord[]> {
    return this.api.runGraphQLQuery(operations.autoReplyRuleList)
  }

  createRule(input: operations.AutoReplyRuleCreateInput) {
    return this.api.runGraphQLMutation(operations.autoReplyRuleCreate, {input: {...input, is_active: true}})
  }

  updateRule(input: operations.AutoReplyRuleUpdateInput) {
    return this.api.runGraphQLMutation(operations.autoReplyRuleUpdate, {input})
  }

  deleteRule(id: string) {
    return this.api.runGraphQLMutation(operations.autoReplyRuleDelete, {id})
  }
}
