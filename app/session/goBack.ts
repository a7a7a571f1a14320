import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/** Does what the back button does. A page that stands alone, as one that was opened by a link, leads home. */
export function goBack(): void {
  if (!service(Router).back()) goHome()
}

/** Leaves the page without asking about unsaved input; `answer` goes to the page that opened it. */
export function leavePage(answer?: unknown): void {
  const router = service(Router)
  if (router.canPop) router.pop(answer)
  else goHome()
}

/** The sign-in page leads on to the home of the signed-in user. */
const goHome = () => service(Router).go('/login')
