import {useEffect} from 'react'
import {LoadingOverlayCubit} from '#/components/floating/LoadingOverlayCubit'
import {LoadingOverlayView} from '#/components/floating/LoadingOverlayView'
import {reportMessageWithContext} from '#/shell/crashReporting'
import {service} from '#/shell/service'

/** A request may take this long and be tried once more before it has failed for certain. */
const longestWait = 45_000

const forgotten = `LoadingOverlay auto-dismissed after ${longestWait / 1000}s — hide() was never called (check the calling screen).`

/** Covers the screen until the returned function is called. */
export function showLoadingOverlay(message?: string): () => void {
  const end = service(LoadingOverlayCubit).show({message, View: LoadingOverlayView})
  const hide = () => {
    clearTimeout(timer)
    end()
  }
  const timer = setTimeout(() => {
    end()
    reportMessageWithContext(forgotten, 'LoadingOverlay')
  }, longestWait)
  return hide
}

/** Covers the screen while `isBusy`, and no longer than this view is there. */
export function useLoadingOverlay(isBusy: boolean, message?: string): void {
  useEffect(() => (isBusy ? showLoadingOverlay(message) : undefined), [isBusy, message])
}
