import {showAppSnackbar} from '#/components/floating/snackbar'
import {takeLossOfInput} from '#/platform/closing'
import {device} from '#/platform/device'
import {loadFonts} from '#/platform/fonts'
import {notifications} from '#/platform/notifications'
import {preferences} from '#/platform/preferences'
import {SecureTokenStore} from '#/session/SecureTokenStore'
import {SessionCubit} from '#/session/SessionCubit'
import {CodePushUpdateService} from '#/shell/CodePushUpdateService'
import {configureCrashReporting} from '#/shell/crashReporting'
import {fetchSession} from '#/shell/fetchSession'
import {fetchPage, innerPage} from '#/shell/router/PageContent'
import {Router} from '#/shell/router/Router'
import {fetchPart} from '#/shell/router/useLoaded'
import {service} from '#/shell/service'
import {startRouter} from '#/shell/startRouter'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import {translate} from '#/shell/texts/translate'

/** Prepares all that must be there before the first page is drawn. */
export async function start(): Promise<void> {
  // A phone does not draw a text again when its font comes later. The device's own serves where there is no other.
  const fonts = loadFonts().catch(() => {})
  configureCrashReporting()
  const tokens = service(SecureTokenStore)
  // A phone takes its time to decipher the token, and can do so beside the rest.
  void tokens.read()
  await preferences.load()
  // An iPhone keeps secrets when the program is deleted. The next user of the phone may be somebody else.
  if (device.type === 'IOS' && preferences.keys().length === 0) await tokens.clear()
  const texts = service(LanguageCubit).restoreLocaleAndPreload()
  // Somebody who comes to sign in sees the page before the rest is fetched.
  const {remembersUser, isLeft} = service(SessionCubit)
  const session = remembersUser || isLeft || !(await tokens.isMissing()) ? fetchSession() : undefined
  // The user of the last run most likely still is signed in: their first page is made ready meanwhile.
  if (remembersUser) fetchPart(innerPage).catch(() => {})
  await session
  // Not again after a first attempt that failed elsewhere: the router still knows the location that was asked for.
  if (!service(Router).current) startRouter()
  // The page itself says when its code cannot be fetched, and tries again.
  const page = fetchPage(service(Router).current!).catch(() => {})
  await Promise.all([texts, fonts, page])
  if (takeLossOfInput()) {
    showAppSnackbar(translate('session.changedElsewhere'), 'warning')
  }
}

/** Starts the work that may wait until the first page is there. */
export function runPostStartHooks(): void {
  // The first tap's code goes before the pages behind the sign-in, which take long on a slow line. Without a network,
  // the buttons say so themselves.
  fetchSession()
    .then(() => fetchPart(innerPage))
    .catch(() => {})
  notifications.listen(async (content, action) => {
    const {openDeviceNotification} = await import('#/features/notifications/openDeviceNotification')
    await openDeviceNotification(content, action)
  })
  // The first quarter of a minute belongs to the user's own requests.
  setTimeout(() => service(CodePushUpdateService).checkAndStage(), 15_000)
}
