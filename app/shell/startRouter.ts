import {AppVersionChecker} from '#/features/app-version/AppVersionChecker'
import {roleHomePath} from '#/session/AppRole'
import {SessionCubit} from '#/session/SessionCubit'
import {currentUserRole} from '#/session/SessionState'
import {DeepLinks} from '#/shell/DeepLinks'
import {guessCategoryFromPath} from '#/shell/guessCategoryFromPath'
import {RedirectConfig} from '#/shell/redirects'
import {pathOf, Router} from '#/shell/router/Router'
import {routeTable} from '#/shell/routeTable'
import {service} from '#/shell/service'

/** Opens the first page, and from then on follows the session: everyone sees the pages that are theirs. */
export function startRouter(): void {
  const router = service(Router)
  const session = service(SessionCubit)
  const versions = service(AppVersionChecker)
  const redirects = new RedirectConfig()
  const role = () => currentUserRole(session.state)

  router.start(
    {
      redirect: location => redirects.redirect(location, role(), versions.state.requiredUpdate !== undefined),
      pageOf: path => {
        const entry = routeTable.get(path)
        return entry?.shell?.name ?? entry?.path
      },
      recover: recoverUnknownLocation,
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
    if (router.current?.path !== '/switch-school') router.restart('/login')
  })

  function recoverUnknownLocation(location: string): void {
    console.warn(`No route for "${location}" — recovering`)
    router.go(roleHomePath(role()))
    // An old link still leads near to where it once led.
    const category = guessCategoryFromPath(pathOf(location))
    if (category) service(DeepLinks).openPayload({category})
    else if (/notification/i.test(pathOf(location))) service(DeepLinks).openPayload({})
  }
}
