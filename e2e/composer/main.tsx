import '#/main'
import {entranceRoutes} from '#/shell/entranceRoutes'
import type {Route} from '#/shell/router/Route'

const added: readonly Route[] = [
  {path: '/composer', screen: async () => (await import('./ComposerScreen')).ComposerScreen},
  {path: '/edit-newest', screen: async () => (await import('./EditNewestScreen')).EditNewestScreen},
]

// Before the program has started: its first page may be one of these.
const table = entranceRoutes as Map<string, Route>
for (const route of added) table.set(route.path, route)
