import {entranceRoutes} from '#/shell/entranceRoutes'
import type {Route} from '#/shell/router/Route'
import '#/main'

// In the places of the sign-in pages, where everybody may go.
const table = entranceRoutes as Map<string, Route>
table.set('/login', {
  path: '/login',
  screen: async () => (await import('./CatalogueScreen')).CatalogueScreen,
})
// At `/login-password?table` stands a large table, else a long list.
const isTable = location.search === '?table'
table.set('/login-password', {
  path: '/login-password',
  screen: async () =>
    isTable
      ? (await import('./LargeTableScreen')).LargeTableScreen
      : (await import('./LongListScreen')).LongListScreen,
})
