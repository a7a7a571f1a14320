import type {SessionBloc} from '#/session/SessionBloc'

/**
 * Who signs in and out, and with it each request's way to the school. The sign-in page is drawn without them: they come
 * right after it, or at the latest with the first tap that needs them.
 */
export async function fetchSession(): Promise<SessionBloc> {
  const {beginSession} = await import('#/shell/beginSession')
  return beginSession()
}
