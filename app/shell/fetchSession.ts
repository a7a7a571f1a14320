import type {SessionBloc} from '#/session/SessionBloc'

/**
 * Fetches the code for signing in and out, and for sending requests. The sign-in page is drawn without it: it comes
 * right afterwards, or with the first tap that needs it.
 */
export async function fetchSession(): Promise<SessionBloc> {
  const {beginSession} = await import('#/shell/beginSession')
  return beginSession()
}
