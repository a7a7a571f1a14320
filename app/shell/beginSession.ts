import {tellFailure} from '#/components/floating/tellFailure'
import {notifications} from '#/platform/notifications'
import {say} from '#/platform/spoken'
import {forgetFilesInBrowser} from '#/school/files/forgetFilesInBrowser'
import {LogoutHooks} from '#/session/LogoutHooks'
import {SecureTokenStore} from '#/session/SecureTokenStore'
import {SessionBloc} from '#/session/SessionBloc'
import {requireUpdates} from '#/shell/requireUpdates'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {StateHolder} from '#/state/StateHolder'

let begun: Promise<SessionBloc> | undefined

/** Finds out who is signed in, once, and from then on follows their session. */
export const beginSession = (): Promise<SessionBloc> => (begun ??= begin())

async function begin(): Promise<SessionBloc> {
  StateHolder.onChangeFailed = tellFailure
  StateHolder.onRemoved = () => say(translate('Done'))
  // Notifications of one user must not be shown to the next one.
  service(LogoutHooks).add(() => notifications.dismissAll())
  service(LogoutHooks).add(() => void forgetFilesInBrowser().catch(() => {}))
  const session = service(SessionBloc)
  // Only from here on does this window hear of others: somebody may have signed in there since the start.
  const tokens = service(SecureTokenStore)
  if (await tokens.isMissing()) await tokens.readAgain()
  await session.restore()
  requireUpdates()
  return session
}
