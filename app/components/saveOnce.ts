import {dismissFailure} from '#/components/floating/snackbar'
import {tellFailure} from '#/components/floating/tellFailure'
import {AppException} from '#/session/AppException'
import {runSingleFlight} from '#/state/runSingleFlight'

/**
 * Runs what a form does when it is sent off; a second tap meanwhile does nothing. A failure ends here: the user is
 * told, and the form keeps what was typed.
 */
export async function saveOnce(
  tag: string,
  id: string | undefined,
  save: () => Promise<unknown>,
): Promise<void> {
  dismissFailure()
  try {
    await runSingleFlight(tag, id, save)
  } catch (error) {
    tellFailure(error)
    if (!(error instanceof AppException)) throw error
  }
}
