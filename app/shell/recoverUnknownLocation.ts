import {openDeepLink} from '#/features/notifications/openDeepLink'
import {roleHomeRoute} from '#/session/AppRole'
import {SessionCubit} from '#/session/SessionCubit'
import {currentUserRole} from '#/session/SessionState'
import {guessCategoryFromPath} from '#/shell/guessCategoryFromPath'
import {pathOf, Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/** For a location without a page, as in an old link: goes to the nearest page that there is, or home. */
export function recoverUnknownLocation(location: string): void {
  console.warn(`No route for "${location}" — recovering`)
  const router = service(Router)
  if (router.canPop) router.pop()
  else router.restart(roleHomeRoute(currentUserRole(service(SessionCubit).state)))
  const category = guessCategoryFromPath(pathOf(location))
  if (category) void openDeepLink({category})
  else if (/notification/i.test(pathOf(location))) void openDeepLink({})
}
