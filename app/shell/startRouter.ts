import {showAppSnackbar} from '#/components/floating/snackbar'
import {homeOfTab} from '#/features/home/homeOfTab'
import {SessionCubit} from '#/session/SessionCubit'
import {activeMembershipOf, currentUserRole} from '#/session/SessionState'
import {RedirectConfig} from '#/shell/RedirectConfig'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'

/** Whether the program has to be updated before it is used any further: see `requireUpdates`. */
export const update = {isDue: () => false}

/** Opens the first page, and from then on follows the session: everyone sees the pages that are theirs. */
export function startRouter(): void {
  const router = service(Router)
  const session = service(SessionCubit)
  const redirects = new RedirectConfig()
  const role = () => currentUserRole(session.state)

  router.start(
    {
      redirect(location) {
        // The update takes the pages away from their user, who goes on with what is typed there once the program is up
        // to date.
        return redirects.appRedirect(location, role(), update.isDue())
      },
      pageOf: path => homeOfTab(path) ?? path,
    },
    '/login',
  )
  session.listen((now, before) => {
    if (now.user?.id === before.user?.id) {
      if (now.user?.role !== before.user?.role) router.refresh()
      return
    }
    // Open pages show another user's or another school's data. A change of school has a page of its own.
    if (router.current?.path === '/switch-school') return
    router.restart('/login')
    if (!now.user || !before.user) return
    const school = activeMembershipOf(now)?.school?.name ?? translate('another school')
    showAppSnackbar(translate('session.schoolChangedElsewhere', {school}), 'warning')
  })
}
