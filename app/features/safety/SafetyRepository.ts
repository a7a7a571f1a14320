import type {CommentBlockListItems} from '#/features/safety/operations.generated'
import * as operations from '#/features/safety/operations.generated'
import {fetchAllPages} from '#/session/fetchAllPages'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {contentRulesAccept} from '#/session/operations.generated'
import {service} from '#/shell/service'

/** A person who may not comment any more. */
export type CommentBlockEntry = CommentBlockListItems

export class SafetyRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  loadAllCommentBlocks(): Promise<readonly CommentBlockEntry[]> {
    return fetchAllPages(page => this.api.runGraphQLQuery(operations.commentBlockList, {input: page}))
  }

  setCommentBlock(user_id: string, is_blocked: boolean) {
    return this.api.runGraphQLMutation(operations.commentBlockSet, {input: {user_id, is_blocked}})
  }

  acceptContentRules() {
    return this.api.runGraphQLMutation(contentRulesAccept)
  }
}
