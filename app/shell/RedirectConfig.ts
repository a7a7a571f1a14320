import {type AppRole, isStaffRole, roleHomeRoute} from '#/session/AppRole'
import {pathOf} from '#/shell/router/Router'

const signInPaths = ['/login', '/login-password']

/** The tabs of the two homes. Other pages are not bound to a role: they ask for permissions. */
const tabPaths = [
  '/supervisor/home',
  '/supervisor/calendar',
  '/supervisor/contact',
  '/supervisor/staff-tab',
  '/supervisor/students-tab',
  '/supervisor/bus-tab',
  '/supervisor/settings-tab',
  '/teacher/home',
  '/teacher/calendar',
  '/teacher/contact',
  '/teacher/settings-tab',
]

/** Keeps everyone where they belong: on the sign-in pages, in the home of their role, or at the update. */
export class RedirectConfig {
  #pending: string | undefined
  #hasSeenSession = false

  /** Where a location leads instead; undefined to stay. */
  appRedirect(location: string, role: AppRole | undefined, isUpdateRequired: boolean): string | undefined {
    const path = pathOf(location)
    const home = isStaffRole(role) ? roleHomeRoute(role) : '/login'
    if (isUpdateRequired) return path === '/force-update' ? undefined : '/force-update'
    if (path === '/force-update') return home

    const isSigningIn = signInPaths.includes(path)
    if (role) this.#hasSeenSession = true
    if (home === '/login') {
      if (isSigningIn) return undefined
      // Somebody who opens the program by a link gets there once they are signed in.
      if (!this.#hasSeenSession && path !== '/switch-school') this.#pending = location
      return home
    }
    const isOfOtherRole = (path: string) =>
      tabPaths.includes(path) && !path.startsWith(home.replace('home', ''))
    if (isSigningIn) {
      const wanted = this.#pending ?? home
      this.#pending = undefined
      return isOfOtherRole(pathOf(wanted)) ? home : wanted
    }
    return isOfOtherRole(path) ? home : undefined
  }
}
