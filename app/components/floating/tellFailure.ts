import {showAppSnackbar, showServerErrorSnackbar} from '#/components/floating/snackbar'
import {AppException, SessionExpiredException} from '#/session/AppException'
import {translate} from '#/shell/texts/translate'

const told = new WeakSet<object>()

/** A form that shows a failure in a better place, as at its field, keeps it from being told again. */
export function keepFromTelling(failure: object): void {
  told.add(failure)
}

/** Says once why something failed, whoever hears of it first. */
export function tellFailure(failure: unknown): void {
  // Whoever awaits the failed change gets to know of it first.
  setTimeout(() => {
    if (failure instanceof Object) {
      // The sign-in page says why a session has ended.
      if (told.has(failure) || failure instanceof SessionExpiredException) return
      told.add(failure)
    }
    const known = failure instanceof AppException ? failure : undefined
    const message = known?.mayHaveArrived
      ? `${known.message}. ${translate('failure.mayHaveArrived')}`
      : known?.message
    if (message && known?.isNetwork) showAppSnackbar(message, 'error')
    else showServerErrorSnackbar(message)
  })
}
