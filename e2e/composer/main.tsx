import '#/main'
import type {Route} from '#/shell/router/Route'
import {routeTable} from '#/shell/routeTable'

const composer: Route = {
  path: '/composer',
  screen: async () => (await import('./ComposerScreen')).ComposerScreen,
}

// Before the program has started: its first page may be this one.
const table = routeTable as Map<string, Route>
table.set(composer.path, composer)
