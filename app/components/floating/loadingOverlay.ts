import {useEffect} from 'react'
import {reportMessageWithContext} from '#/shell/crashReporting'
import {service} from '#/shell/service'
import {StateHolder} from '#/state/StateHolder'

/** A request may take this long and be tried once more before it has failed for certain. */
const longestWait = 45_000

const forgotten = `LoadingOverlay auto-dismissed after ${longestWait / 1000}s — hide() was never called (check the calling screen).`

interface Wait {
  readonly message: string | undefined
}

/** Covers the screen while anybody waits; each owner ends only its own wait. */
export class LoadingOverlayCubit extends StateHolder<{readonly waits: readonly Wait[]}> {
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
      reportMessageWithContext(forgotten, 'LoadingOverlay')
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
