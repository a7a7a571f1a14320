import '#/main'
import {entranceRoutes} from '#/shell/entranceRoutes'
import type {Route} from '#/shell/router/Route'

const composer: Route = {
  path: '/composer',
  screen: async () => (await import('./ComposerScreen')).ComposerScreen,
}

// Before the program has started: its first page may be this one.
const table = entranceRoutes as Map<string, Route>
table.set(composer.path, composer)
