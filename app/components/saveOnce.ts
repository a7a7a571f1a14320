import {dismissFailure, showAppSnackbar} from '#/components/floating/snackbar'
import {tellFailure} from '#/components/floating/tellFailure'
import {AppException} from '#/session/AppException'
import {translate} from '#/shell/texts/translate'
import {runningFor, runSingleFlight} from '#/state/runSingleFlight'

/**
 * Saves a form; the second tap of a double tap does nothing. A failure ends here: the user is told, and the form keeps
 * its text.
 */
export async function saveOnce(
  tag: string,
  id: string | undefined,
  save: () => Promise<unknown>,
): Promise<void> {
  dismissFailure()
  // Much later it is no double tap: the page was left meanwhile, and opened again.
  if ((runningFor(tag, id) ?? 0) > 1000) return showAppSnackbar(translate('Please Wait'))
  try {
    await runSingleFlight(tag, id, save)
  } catch (error) {
    tellFailure(error)
    if (!(error instanceof AppException)) throw error
  }
}
