import {routes as session} from '#/session/routes'
import type {Route} from '#/shell/router/Route'

/** Every location of the program, by its path; each feature lists its own. */
export const routeTable: ReadonlyMap<string, Route> = new Map(
  [session].flat().map(entry => [entry.path, entry]),
)
