import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/** Does what the back button does. A page that stands alone, as one that was opened by a link, leads home. */
export function goBack(): void {
  if (!service(Router).back()) goHome()
}

/** Leaves the page, whatever it would say to the back button; `answer` goes to whoever opened it. */
export function leavePage(answer?: unknown): void {
  const router = service(Router)
  if (router.canPop) router.pop(answer)
  else goHome()
}

/** The way on from the sign-in page leads to the home of whoever is signed in. */
const goHome = () => service(Router).go('/login')
