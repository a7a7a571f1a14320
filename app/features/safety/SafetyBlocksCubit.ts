import {type CommentBlockEntry, SafetyRepository} from '#/features/safety/SafetyRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface SafetyBlocksState {
  readonly blocks: readonly CommentBlockEntry[]
  /** The users whose blocks are being lifted. */
  readonly unblocking: ReadonlySet<string>
}

/** The people who may not comment any more. */
export class SafetyBlocksCubit extends LoadingHolder<SafetyBlocksState> {
  constructor(private readonly repository = service(SafetyRepository)) {
    super({blocks: [], unblocking: new Set()})
  }

  loadBlocks() {
    return this.load('blocks', () => this.repository.loadAllCommentBlocks())
  }

  async unblockUser(userId: string): Promise<void> {
    this.emit({unblocking: new Set(this.state.unblocking).add(userId)})
    try {
      await this.change(() => this.repository.setCommentBlock(userId, false))
      await this.reload('blocks')
    } finally {
      this.emit({unblocking: new Set([...this.state.unblocking].filter(id => id !== userId))})
    }
  }
}
