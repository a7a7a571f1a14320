import type {CommentBlockListItems} from '#/features/safety/operations.generated'
import * as operations from '#/features/safety/operations.generated'
import {fetchAllPages} from '#/session/fetchAllPages'
import {contentRulesAccept} from '#/session/operations.generated'
import {SchoolApi} from '#/session/SchoolApi'
import {service} from '#/shell/service'

/** Somebody whose comments the school does not want any more. */
export type CommentBlockEntry = CommentBlockListItems

export class SafetyRepository {
  constructor(private readonly api = service(SchoolApi)) {}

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
