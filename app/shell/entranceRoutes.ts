import {routes as appVersion} from '#/features/app-version/routes'
import {routes as signIn} from '#/session/signInRoutes'
import type {Route} from '#/shell/router/Route'

/** The pages that stand open to everybody, by their paths. The start knows these alone. */
export const entranceRoutes: ReadonlyMap<string, Route> = new Map(
  [...signIn, ...appVersion].map(entry => [entry.path, entry]),
)
