import {showAppSnackbar} from '#/components/floating/snackbar'
import {AppVersionChecker} from '#/features/app-version/AppVersionChecker'
import {homeOfTab} from '#/features/home/homeOfTab'
import {RunningTripMarkerStore} from '#/features/trip-tracking/RunningTripMarkerStore'
import {SessionCubit} from '#/session/SessionCubit'
import {activeMembershipOf, currentUserRole} from '#/session/SessionState'
import {keepWhatGoes} from '#/session/unsentShelf'
import {RedirectConfig} from '#/shell/RedirectConfig'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'

/** Opens the first page, and from then on follows the session: everyone sees the pages that are theirs. */
export function startRouter(): void {
  const router = service(Router)
  const session = service(SessionCubit)
  const versions = service(AppVersionChecker)
  const redirects = new RedirectConfig()
  const role = () => currentUserRole(session.state)
  // A required update waits until the bus has arrived: a driver must be able to record his students. What he has begun
  // is known at once after a restart, long before the school says whether it still goes on.
  const isDriving = () =>
    session.state.user !== undefined && service(RunningTripMarkerStore).read() !== undefined
  const isUpdateDue = () => versions.state.requiredUpdate !== undefined && !isDriving()

  router.start(
    {
      redirect(location) {
        // The update takes the pages away from their user, who goes on with what is typed there once the program is up
        // to date.
        const isDue = isUpdateDue()
        if (isDue) keepWhatGoes()
        return redirects.appRedirect(location, role(), isDue)
      },
      pageOf: path => homeOfTab(path) ?? path,
    },
    '/login',
  )
  versions.listen(() => router.refresh())
  session.listen((now, before) => {
    if (now.user?.id === before.user?.id) {
      if (now.user?.role !== before.user?.role) router.refresh()
      return
    }
    // Open pages show another user's or another school's data. A change of school has its own page.
    if (router.current?.path === '/switch-school') return
    router.restart('/login')
    if (!now.user || !before.user) return
    const school = activeMembershipOf(now)?.school?.name ?? translate('another school')
    showAppSnackbar(translate('session.schoolChangedElsewhere', {school}), 'warning')
  })
}
