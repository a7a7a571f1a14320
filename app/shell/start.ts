import {showAppSnackbar} from '#/components/floating/snackbar'
import {tellFailure} from '#/components/floating/tellFailure'
import {AppVersionChecker} from '#/features/app-version/AppVersionChecker'
import {takeLossOfInput} from '#/platform/closing'
import {device} from '#/platform/device'
import {loadFonts} from '#/platform/fonts'
import {notifications} from '#/platform/notifications'
import {preferences} from '#/platform/preferences'
import {say} from '#/platform/spoken'
import {forgetFilesInBrowser} from '#/school/files/forgetFilesInBrowser'
import {ClientMetadataService} from '#/session/ClientMetadataService'
import {LogoutHooks} from '#/session/LogoutHooks'
import {SecureTokenStore} from '#/session/SecureTokenStore'
import {SessionBloc} from '#/session/SessionBloc'
import {SessionCubit} from '#/session/SessionCubit'
import {CodePushUpdateService} from '#/shell/CodePushUpdateService'
import {configureCrashReporting} from '#/shell/crashReporting'
import {fetchPage, innerPage} from '#/shell/router/PageContent'
import {Router} from '#/shell/router/Router'
import {fetchPart} from '#/shell/router/useLoaded'
import {service} from '#/shell/service'
import {startRouter} from '#/shell/startRouter'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import {translate} from '#/shell/texts/translate'
import {StateHolder} from '#/state/StateHolder'

/** The start-up road: what must be there before the first page is drawn. */
export async function start(): Promise<void> {
  // A phone does not draw a text again when its font comes later. The device's own serves where there is no other.
  const fonts = loadFonts().catch(() => {})
  configureCrashReporting()
  StateHolder.onChangeFailed = tellFailure
  StateHolder.onRemoved = () => say(translate('Done'))
  // A phone takes its time to decipher these, and can do so beside the rest.
  const secrets = Promise.all([service(SecureTokenStore).read(), service(ClientMetadataService).load()])
  await preferences.load()
  // An iPhone keeps secrets when the program is deleted. Whoever installs it next may be somebody else.
  if (device.type === 'IOS' && preferences.keys().length === 0) await service(SecureTokenStore).clear()
  const texts = service(LanguageCubit).restoreLocaleAndPreload()
  // Whoever was signed in most likely still is. Their first page is made ready meanwhile.
  if (service(SessionCubit).remembersUser) fetchPart(innerPage).catch(() => {})
  await secrets
  // What the phone still shows of one user is none of the next one's business.
  service(LogoutHooks).add(() => notifications.dismissAll())
  service(LogoutHooks).add(() => void forgetFilesInBrowser().catch(() => {}))
  await service(SessionBloc).restore()
  // Not again when the first attempt failed on something else: what was asked for then is still remembered.
  if (!service(Router).current) startRouter()
  // The page itself says when it cannot be had, and tries again.
  const page = fetchPage(service(Router).current!).catch(() => {})
  await Promise.all([texts, fonts, page])
  if (takeLossOfInput()) {
    showAppSnackbar(translate('session.changedElsewhere'), 'warning')
  }
}

/** What may wait until the first page is there. */
export function runPostStartHooks(): void {
  // Whoever signs in goes on at once. Without a network the page that needs it says so.
  fetchPart(innerPage).catch(() => {})
  service(AppVersionChecker).startAppVersionCheck()
  notifications.listen(async (content, action) => {
    const {openDeviceNotification} = await import('#/features/notifications/openDeviceNotification')
    await openDeviceNotification(content, action)
  })
  // The first quarter of a minute belongs to the user's own requests.
  setTimeout(() => service(CodePushUpdateService).checkAndStage(), 15_000)
}
