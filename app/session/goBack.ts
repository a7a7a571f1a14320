import {roleHomePath} from '#/session/AppRole'
import {SessionCubit} from '#/session/SessionCubit'
import {currentUserRole} from '#/session/SessionState'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/** Leaves the page. One that stands alone, opened by a link or after a reload, leads home. */
export function goBack(): void {
  const router = service(Router)
  if (router.canPop) router.back()
  else router.go(roleHomePath(currentUserRole(service(SessionCubit).state)))
}
