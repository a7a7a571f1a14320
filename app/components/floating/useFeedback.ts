import {useEffect} from 'react'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {showAppSnackbar, showServerErrorSnackbar} from '#/components/floating/snackbar'
import {AppException} from '#/session/AppException'
import type {LoadingHolder} from '#/state/LoadingHolder'
import {useHolderState} from '#/state/useHolder'

/** Covers the screen while the holder saves something, and tells the user when something of its work fails. */
export function useFeedback<Data extends object>(holder: LoadingHolder<Data>): void {
  useLoadingOverlay(useHolderState(holder, state => state.saving))
  useEffect(
    () =>
      holder.listen(({status, error}, before) => {
        if (status !== 'failure' || before.status === 'failure') return
        const known = error instanceof AppException ? error : undefined
        if (known?.isNetwork) showAppSnackbar(known.message, 'error')
        else showServerErrorSnackbar(known?.message)
      }),
    [holder],
  )
}
