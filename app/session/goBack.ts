import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/** Leaves the page. One that stands alone, opened by a link or after a reload, leads home. */
export function goBack(): void {
  const router = service(Router)
  if (router.canPop) router.back()
  // Which leads on to the home of whoever is signed in.
  else router.go('/login')
}
