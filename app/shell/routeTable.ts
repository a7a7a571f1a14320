import {routes as appVersion} from '#/features/app-version/routes'
import {routes as files} from '#/features/files/routes'
import {routes as gallery} from '#/features/gallery/routes'
import {routes as home} from '#/features/home/routes'
import {tabShellOf} from '#/features/home/tabShells'
import {routes as session} from '#/session/routes'
import {locations} from '#/shell/locations'
import {type Route, route} from '#/shell/router/Route'

/** Each feature lists its own. */
const built = [appVersion, files, gallery, home, session].flat()

/** Empty once every screen is there; `npm run unbuilt` prints it. */
export const unbuiltPaths = locations.filter(path => !built.some(entry => entry.path === path))

const unbuilt = unbuiltPaths.map(path =>
  route({path, screen: async () => (await import('#/shell/UnbuiltScreen')).UnbuiltScreen}),
)

/** Every location of the program, by its path. */
export const routeTable: ReadonlyMap<string, Route> = new Map(
  [...built, ...unbuilt].map(entry => [entry.path, {...entry, shell: tabShellOf(entry.path)}]),
)
