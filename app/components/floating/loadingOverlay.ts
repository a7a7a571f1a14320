import {useEffect} from 'react'
import {service} from '#/shell/service'
import {StateHolder} from '#/state/StateHolder'

/** A request may take this long and be tried once more before it has failed for certain. */
const longestWait = 45_000

interface Wait {
  readonly message: string | undefined
}

/** Covers the screen while anybody waits; each owner ends only its own wait. */
export class LoadingOverlayCubit extends StateHolder<{readonly waits: readonly Wait[]}> {
  /** Told when a wait had to be ended for its owner. */
  onForgotten: () => void = () => {}

  constructor() {
    super({waits: []})
  }

  show(message?: string): () => void {
    const wait = {message}
    this.emit({waits: [...this.state.waits, wait]})
    const hide = () => {
      clearTimeout(timer)
      this.emit({waits: this.state.waits.filter(other => other !== wait)})
    }
    const timer = setTimeout(() => {
      hide()
      this.onForgotten()
    }, longestWait)
    return hide
  }
}

/** Covers the screen until the returned function is called. */
export const showLoadingOverlay = (message?: string): (() => void) =>
  service(LoadingOverlayCubit).show(message)

/** Covers the screen while `isBusy`, and no longer than this view is there. */
export function useLoadingOverlay(isBusy: boolean, message?: string): void {
  useEffect(() => (isBusy ? showLoadingOverlay(message) : undefined), [isBusy, message])
}
