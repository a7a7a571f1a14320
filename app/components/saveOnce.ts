import {AppException} from '#/session/AppException'
import {runSingleFlight} from '#/state/runSingleFlight'

/**
 * Runs what a form does when it is sent off; a second tap meanwhile does nothing. What the server refuses ends
 * here: the page tells the user by its feedback, and the form keeps what was typed.
 */
export async function saveOnce(
  tag: string,
  id: string | undefined,
  save: () => Promise<unknown>,
): Promise<void> {
  try {
    await runSingleFlight(tag, id, save)
  } catch (error) {
    if (!(error instanceof AppException)) throw error
  }
}
