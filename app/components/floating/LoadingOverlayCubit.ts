import type {ComponentType} from 'react'
import {StateHolder} from '#/state/StateHolder'

interface Wait {
  readonly message: string | undefined
  /** Given by the function that waits, so that the first page need not load it. */
  readonly View: ComponentType<{message: string | undefined}>
}

/** Covers the screen while any owner waits; each ends only its own wait. */
export class LoadingOverlayCubit extends StateHolder<{readonly waits: readonly Wait[]}> {
  constructor() {
    super({waits: []})
  }

  get isWaiting(): boolean {
    return this.state.waits.length > 0
  }

  show(wait: Wait): () => void {
    this.emit({waits: [...this.state.waits, wait]})
    return () => this.emit({waits: this.state.waits.filter(other => other !== wait)})
  }
}
