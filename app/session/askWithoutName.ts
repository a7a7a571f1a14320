import {ApiException} from '#/session/AppException'
import type {PersonWhoMayBeGone} from '#/session/mapGraphQLError'

/**
 * Somebody who has been deleted keeps the server from telling of anything that names them. Then it is asked again,
 * without the name.
 */
export async function askWithoutName<Reply>(
  person: PersonWhoMayBeGone,
  ask: () => Promise<Reply>,
  askWithout: () => Promise<Reply>,
): Promise<Reply> {
  try {
    return await ask()
  } catch (error) {
    if (error instanceof ApiException && error.serverMessage?.includes(person)) return askWithout()
    throw error
  }
}
